<CsoundSynthesizer>
<CsInstruments>
#include "effects.orc"
</CsInstruments>
<CsScore>
; --- What scenes ask for by name

; The deck of a ship: wind, and a turbine that waits
i "Sound" 0   5.8 "deck"
i "Room"  0   5.8 .05 .7
i "Air"   0   5.8 .3 260 340 1 .7
i "Air"   0   5.8 .16 620 1100 .8 .85
i "Air"   .5  5.3 .06 900 1700 .03 .9
i "Metal" 2.95 .4 .06 380
i "Thud"  2.95 .2 .2 140 80
s
; The catapult throws the aircraft off the bow
i "Sound" 0   4.6 "launch"
i "Room"  0   4.6 .08 .8
i "Thud"  0   .5  .5 130 50
i "Burst" 0   .5  .35 3000 500
i "Air"   0   3.6 .6 280 800 .8 .5
i "Air"   0   3.5 .25 900 2600 .5 .55
i "Thud"  2.4 .5  .4 110 48
i "Air"   2.3 2.2 .4 900 300 .7 .12
s
; Three aircraft come nearer, over the sea
i "Sound" 0   4.2 "approach"
i "Room"  0   4.2 .06 .8
i "Air"   0   4.2 .45 320 420 .8 .85
i "Air"   .4  3.8 .2  800 1300 .5 .88
i "Air"   1   3.1 .05 1150 1250 .03 .8
s
; They are past
i "Sound" 0   3 "fly-by"
i "Room"  0   3 .08 .8
i "Air"   0   1.9 .55 1100 300 .7 .25
i "Air"   .25 2   .45 1000 270 .7 .22
i "Air"   .45 2.2 .4  1200 310 .7 .2
i "Air"   .1  1.6 .18 2600 900 .5 .25
s
; Low over the water
i "Sound" 0   3 "spray"
i "Air"   0   3 .35 900 1500 .8 .4
i "Air"   0   3 .2 1900 2400 .6 .45
i "Crumbs" 0  2.9 .1 1300 45
s
; Up, with full power
i "Sound" 0   3.4 "climb"
i "Room"  0   3.4 .08 .8
i "Thud"  0   .5  .3 120 55
i "Air"   0   3.3 .55 320 900 .8 .3
i "Air"   .1  3   .22 1000 2400 .5 .35
s
; A second of the guns
i "Sound" 0   1.4 "guns"
i "Room"  0   1.4 .1 .6
{ 10 N
i "Burst" [$N * .1] .07 .4 4600 900
i "Thud"  [$N * .1] .08 .35 170 66
}
</CsScore>
</CsoundSynthesizer>
