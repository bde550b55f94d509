<CsoundSynthesizer>
<CsInstruments>
#include "effects.orc"
</CsInstruments>
<CsScore>
; --- All menus
i "Sound" 0 .07 "cursor"
i "Click" 0 .05 .4 900
i "Tone"  0 .07 .4 720 660
s
i "Sound" 0   .24 "decide"
i "Note"  0   .16 .35 9.00
i "Note"  .07 .17 .4  9.07
s
i "Sound" 0   .24 "cancel"
i "Note"  0   .16 .4  9.07
i "Note"  .07 .17 .35 9.00
s
i "Sound" 0   .1 "other-music"
i "Tone"  0   .04 .3 1050 1050
i "Tone"  .04 .06 .3 1400 1400
s
i "Sound" 0 .1 "tick"
i "Click" 0 .1 .6 1100
i "Thud"  0 .05 .2 300 200

; --- Notices
s
i "Sound" 0   1 "award"
i "Room"  0   1 .12 .7
i "Bell"  0   .9 .2 9.04
i "Bell"  .05 .9 .2 9.07
i "Bell"  .1  .9 .2 9.11
i "Bell"  .15 .8 .2 10.04
s
i "Sound" 0   .7 "complete"
i "Room"  0   .7 .1 .6
i "Air"   0   .6 .15 1500 4500 .3 .6
i "Bell"  0   .4 .2 9.02
i "Bell"  .07 .4 .2 9.06
i "Bell"  .14 .4 .2 9.09
i "Bell"  .21 .45 .25 10.02
s
i "Sound" 0   .9 "join"
i "Room"  0   .9 .1 .6
i "Note"  0   .4 .25 8.05
i "Note"  .1  .4 .25 8.09
i "Note"  .2  .5 .25 9.00
i "Note"  .3  .6 .3  9.05
i "Pad"   .1  .8 .15 8.05

; --- The hangar
s
i "Sound" 0 .32 "next-aircraft"
i "Air"   0 .32 .5 500 1500 .5 .4
i "Air"   0 .3  .2 1800 3200 .4 .5
s
i "Sound" 0 .2 "colours"
i "Air"   0 .2 .4 1400 2600 .5 .35
s
i "Sound" 0   1.6 "selected"
i "Room"  0   1.6 .08 .7
i "Click" 0   .06 .5 500
i "Thud"  .02 .12 .5 160 90
i "Metal" .02 .2  .12 740
i "Air"   .1  1.5 .4 250 1800 .5 .6
i "Air"   .15 1.4 .12 1600 3600 .08 .7
i "Pad"   .1  1.4 .1 8.00

; --- To continue or not
s
i "Sound" 0   .45 "continue-yes"
i "Note"  0   .25 .35 8.09
i "Note"  .12 .33 .4  9.04
s
i "Sound" 0   .45 "continue-no"
i "Note"  0   .25 .4  8.09
i "Note"  .12 .33 .35 8.02
s
i "Sound" 0   .35 "refused"
i "Thud"  0   .12 .5 220 130
i "Click" 0   .05 .2 400
i "Thud"  .13 .2  .5 200 120
i "Click" .13 .05 .2 380

; --- The name
s
i "Sound" 0 .06 "letter"
i "Click" 0 .06 .5 1300
i "Tone"  0 .05 .2 880 880
s
i "Sound" 0 .06 "delete"
i "Click" 0 .06 .5 800
i "Tone"  0 .05 .2 520 520
s
i "Sound" 0   .7 "name-done"
i "Room"  0   .7 .08 .6
i "Note"  0   .5 .25 8.07
i "Note"  .03 .5 .25 8.11
i "Note"  .06 .5 .25 9.02
i "Note"  .09 .6 .25 9.07
s
i "Sound" 0 .3 "forbidden"
i "Thud"  0 .25 .6 190 110
i "Click" 0 .05 .2 350
</CsScore>
</CsoundSynthesizer>
