<CsoundSynthesizer>
<CsInstruments>
#include "effects.orc"
</CsInstruments>
<CsScore>
; --- Engines: heard all the time, so mostly air; the game bends their pitch
i "Loop"  4 4 "engine" 0
i "Wind"  0 8 .5  240 .9 4
i "Wind"  0 8 .28 700 .7 4
i "Wind"  0 8 .08 2100 .6 4
i "Rotor" 0 8 .16 62 5 .3
i "Rotor" 0 8 .06 93 3 .5
i "Whine" 0 8 .035 930 .5 3
i "Whine" 0 8 .02 1396 .75 4
s
i "Loop"  4 4 "partners-engine" 0
i "Wind"  0 8 .45 300 .9 4
i "Wind"  0 8 .25 900 .7 4
i "Rotor" 0 8 .14 74 6 .3
i "Whine" 0 8 .05 1110 .5 4

; --- Speed
s
i "Sound" 0   1.3 "full-speed"
i "Burst" 0   .5  .4 2400 350
i "Thud"  0   .4  .5 140 55
i "Air"   0   1.3 .6 300 900 .8 .15
i "Air"   0   1.2 .25 900 2600 .4 .2
s
i "Sound" 0   .9 "full-brake"
i "Air"   0   .9 .5 1000 260 .7 .15
i "Rotor" 0   .3 .12 55 17 1
i "Thud"  .02 .2 .3 150 80
i "Crumbs" .02 .8 .15 420 60
s
i "Sound" 0   2.2 "sound-barrier"
i "Room"  0   2.2 .12 .85
i "Burst" 0   .1  .5 5000 900
i "Thud"  0   1.1 .7 110 34
i "Thud"  .07 1.1 .5 100 34
i "Burst" .02 2.1 .4 900 110

; --- It rolls, and comes in from behind
s
i "Sound" 0   .85 "rolls"
i "Air"   0   .45 .5 500 1500 .5 .5
i "Air"   .28 .55 .5 1400 450 .5 .45
i "Air"   0   .8  .2 240 300 .8 .5
s
i "Sound" 0   2.2 "flies-in"
i "Room"  0   2.2 .06 .7
i "Air"   0   2.2 .6 700 240 .7 .62
i "Air"   .3  1.8 .3 2200 700 .5 .6
i "Air"   .4  1.7 .12 1500 900 .03 .55

; --- Special mode: time slows down, and runs again
s
i "Sound" 0   1.5 "special-mode"
i "Room"  0   1.1 .1 .8
i "Air"   0   .75 .5 3000 300 .5 .9
i "Tone"  0   .8  .2 880 110
i "Thud"  .72 .38 .6 90 45
s
i "Loop"  0   2 "heartbeat" .4
i "Thud"  0   .28 .6 72 44
i "Thud"  .3  .34 .4 66 40
s
i "Loop"  4 4 "glassy-air" 0
i "Wind"  0 8 .22 1318 .02 4
i "Wind"  0 8 .16 1976 .02 4
i "Wind"  0 8 .1  2637 .015 4
i "Wind"  0 8 .3  380 .6 4
s
i "Sound" 0   .9 "released"
i "Air"   0   .85 .5 350 2800 .5 .4
i "Tone"  0   .4  .2 130 800
i "Burst" .3  .6  .2 2200 500
s
i "Sound" 0   .8 "runs-out"
i "Air"   0   .75 .35 400 1400 .6 .35
i "Tone"  0   .45 .15 160 420
s
i "Sound" 0 .2 "not-ready"
i "Click" 0 .12 .4 420
i "Thud"  0 .15 .25 180 120
; SPECIAL fills: drops
s
i "Sound" 0   .22 "little-more"
i "Tone"  0   .2  .35 620 980
s
i "Sound" 0   .36 "more"
i "Tone"  0   .18 .35 620 980
i "Tone"  .12 .22 .35 780 1240
s
i "Sound" 0   .5 "much-more"
i "Tone"  0   .18 .35 620 980
i "Tone"  .12 .18 .35 780 1240
i "Tone"  .24 .25 .35 980 1560

; --- Warnings
s
i "Loop"  0   1 "shield-low" .1
i "Tone"  0   .16 .35 740 740
i "Tone"  0   .16 .12 1480 1480
s
i "Loop"  0   .5 "shield-critical" .1
i "Tone"  0   .13 .35 932 932
i "Tone"  0   .13 .12 1864 1864
s
i "Loop"  0   1 "pursuer-near" .2
i "Note"  0   .2 .35 8.02
i "Note"  .2  .3 .3  8.02
s
i "Loop"  0   .4 "pursuer-aims" .1
i "Note"  0   .12 .35 8.07
i "Note"  .1  .14 .35 8.07

; --- Hits
s
i "Sound" 0   .6 "hit1"
i "Burst" 0   .09 .5 5000 900
i "Thud"  0   .4  .6 150 52
i "Metal" .005 .5 .2 310
s
i "Sound" 0   .6 "hit2"
i "Burst" 0   .09 .5 4400 800
i "Thud"  0   .42 .6 138 48
i "Metal" .005 .5 .2 268
s
i "Sound" 0   .25 "gun-hit1"
i "Metal" 0   .12 .25 820
i "Metal" .06 .12 .18 1040
i "Metal" .13 .1  .12 900
i "Thud"  0   .1  .2 220 130
s
i "Sound" 0   .25 "gun-hit2"
i "Metal" 0   .12 .22 960
i "Metal" .045 .12 .2 780
i "Metal" .12 .1  .12 1120
i "Thud"  0   .1  .2 230 130

; --- The end
s
i "Sound" 0   2.6 "falls"
i "Room"  0   2.6 .06 .7
i "Air"   0   2.6 .4 900 260 .6 .5
i "Air"   0   2.5 .3 1150 330 .05 .4
i "Air"   0   2.5 .15 1760 500 .04 .3
i "Rotor" 0   2.3 .16 48 9 1
i "Crumbs" .2 2.2 .12 500 30
s
i "Sound" 0   3.2 "crashes"
i "Room"  0   3.2 .1 .85
i "Burst" 0   .14 .6 7000 1200
i "Thud"  0   1   .7 130 34
i "Thud"  .12 1.3 .5 90 30
i "Burst" .02 3.1 .7 1600 110
i "Metal" .03 .9  .1 190
i "Crumbs" .15 2.4 .25 900 50

; --- What it touches
s
i "Sound" 0   .45 "ground"
i "Air"   0   .42 .4 600 350 1 .15
i "Crumbs" 0  .4  .4 700 150
i "Thud"  0   .15 .35 160 80
s
i "Sound" 0   .45 "metal"
i "Metal" 0   .42 .35 420
i "Thud"  0   .15 .4 190 90
i "Burst" 0   .05 .3 5000 1500
s
i "Sound" 0   .45 "rock"
i "Burst" 0   .06 .4 4500 1000
i "Thud"  0   .2  .45 210 90
i "Crumbs" .01 .42 .45 950 130
i "Air"   0   .4  .2 500 300 .8 .15
s
i "Sound" 0   .5 "ice"
i "Burst" 0   .05 .35 5500 1800
i "Thud"  0   .12 .35 220 120
i "Crumbs" .01 .45 .4 2300 120
i "Bell"  .02 .35 .08 10.09
i "Bell"  .06 .4  .06 10.02
</CsScore>
</CsoundSynthesizer>
