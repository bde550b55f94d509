<CsoundSynthesizer>
<CsInstruments>
#include "effects.orc"
</CsInstruments>
<CsScore>
; --- Events: a short signal, which the end answers
i "Sound" 0   .9 "starts"
i "Room"  0   .9 .1 .65
i "Note"  0   .3 .35 8.02
i "Note"  .13 .3 .35 8.02
i "Note"  .26 .6 .4  8.09
i "Pad"   .2  .7 .12 8.02
s
i "Sound" 0   1.3 "won-best"
i "Room"  0   1.3 .1 .75
i "Note"  0   .3 .3 8.02
i "Note"  .11 .3 .3 8.09
i "Bell"  .22 1  .16 9.02
i "Bell"  .24 1  .16 9.06
i "Bell"  .26 1  .16 9.09
i "Pad"   .2  1.1 .14 8.02
s
i "Sound" 0   .9 "won"
i "Room"  0   .9 .1 .65
i "Note"  0   .3 .35 8.02
i "Note"  .11 .3 .35 8.09
i "Note"  .22 .6 .4  9.02
s
i "Sound" 0   .9 "lost"
i "Tone"  0   .85 .35 196 175
i "Note"  0   .5 .25 7.07
i "Pad"   0   .85 .12 7.05
s
i "Sound" 0 .2 "counts"
i "Note"  0 .2 .4 9.02
s
i "Sound" 0 .1 "second"
i "Click" 0 .08 .45 940
i "Tone"  0 .06 .15 470 470
s
i "Sound" 0   .9 "time-over"
i "Tone"  0   .85 .3 294 294
i "Tone"  0   .8  .15 588 588
i "Pad"   0   .85 .15 8.02
s
; A siren from afar
i "Loop"  4 2 "alarm" 0
i "Room"  0 6 .25 .8
i "Whine" 0 6 .2 520 .5 70
i "Whine" 0 6 .06 1040 .5 140

; --- Radio messages
s
i "Sound" 0   .17 "message-opens"
i "Click" 0   .04 .35 1200
i "Air"   .01 .15 .2 1700 1900 .5 .2
s
i "Sound" 0   .15 "message-text"
i "Tone"  0   .05 .2 1320 1400
i "Tone"  .05 .08 .2 1560 1640
s
i "Sound" 0   .1 "message-closes"
i "Air"   0   .04 .1 1700 1700 .5 .5
i "Click" .03 .05 .35 950

; --- Lessons: paper
s
i "Sound" 0   .35 "lesson-opens"
i "Air"   0   .32 .4 800 1900 .9 .55
i "Crumbs" 0  .3  .35 1600 130
s
i "Sound" 0   .32 "lesson-closes"
i "Air"   0   .3  .4 1700 700 .9 .3
i "Crumbs" 0  .28 .3 1300 130
s
i "Sound" 0 .1 "caption"
i "Click" 0 .06 .4 880
i "Tone"  0 .06 .15 587 587
s
i "Sound" 0 .12 "example"
i "Click" 0 .06 .4 1050
i "Tone"  0 .1  .2 784 784
</CsScore>
</CsoundSynthesizer>
