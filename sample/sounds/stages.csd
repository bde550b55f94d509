<CsoundSynthesizer>
<CsInstruments>
#include "effects.orc"
</CsInstruments>
<CsScore>
; --- The title: wind swells, until something large happens far away
i "Sound" 0   8.5 "title"
i "Room"  0   8.5 .15 .9
i "Air"   0   5.8 .45 180 520 .7 .88
i "Air"   0   5.6 .25 400 1500 .4 .9
i "Air"   1.5 4   .12 900 2600 .2 .9
i "Thud"  5.2 2.6 .6 90 36
i "Burst" 5.2 3   .35 700 90
i "Pad"   5.2 3.2 .14 7.02
i "Pad"   5.2 3.2 .1  8.09
i "Bell"  5.3 2.8 .05 9.04

; --- A stage begins and ends
s
i "Sound" 0   2.2 "begins"
i "Room"  0   2.2 .15 .8
i "Thud"  0   .9 .5 80 44
i "Thud"  .35 1.5 .6 80 40
i "Pad"   0   2.1 .15 7.02
s
i "Sound" 0   1.1 "name"
i "Air"   0   1.1 .4 400 2400 .5 .45
i "Air"   .1  1   .15 1200 4000 .2 .5
i "Bell"  .45 .6 .06 9.09
s
i "Sound" 0   3.4 "won"
i "Room"  0   3.4 .12 .85
i "Pad"   0   3.3 .2 8.02
i "Pad"   0   3.3 .16 8.09
i "Pad"   .1  3.2 .14 9.06
i "Bell"  0   2   .12 9.02
i "Bell"  .12 2   .12 9.09
i "Bell"  .24 2.2 .14 10.02
i "Bell"  .36 2.4 .1  10.06
s
i "Sound" 0 .3 "skipped"
i "Air"   0 .3 .5 2400 600 .5 .3

; --- The game is over
s
i "Sound" 0   2.4 "game-over"
i "Room"  0   2.4 .12 .85
i "Tone"  0   2.2 .35 196 147
i "Pad"   0   2.3 .2 7.07
i "Pad"   .5  1.9 .2 7.02
s
i "Sound" 0   3.4 "completed"
i "Room"  0   3.4 .12 .85
i "Pad"   0   1.6 .18 8.02
i "Pad"   .5  2.8 .18 8.09
i "Pad"   1   2.3 .16 9.02
i "Bell"  0   1.5 .12 9.02
i "Bell"  .25 1.5 .12 9.06
i "Bell"  .5  1.5 .12 9.09
i "Bell"  .75 1.5 .12 10.02
i "Bell"  1   2.2 .14 10.06

; --- Where to go on: a map
s
i "Sound" 0   .5 "map-opens"
i "Crumbs" 0  .22 .5 1700 180
i "Air"   0   .35 .3 900 1900 .8 .4
i "Crumbs" .2 .28 .35 1300 140
s
i "Sound" 0 .1 "other-way"
i "Click" 0 .06 .4 1000
i "Tone"  0 .08 .25 660 660
s
i "Sound" 0 .1 "second"
i "Click" 0 .08 .4 620
s
i "Sound" 0   .5 "way-chosen"
i "Note"  0   .3 .35 9.02
i "Note"  .11 .38 .4 9.09
s
i "Sound" 0   .45 "time-over"
i "Tone"  0   .42 .4 330 294
i "Note"  0   .3 .2 8.02

; --- The chart of the way so far
s
i "Loop"  1 1 "travels" 0
i "Rotor" 0 2 .3 92 12 .6
i "Wind"  0 2 .1 700 .4 1
s
i "Sound" 0 .45 "arrives"
i "Bell"  0 .45 .4 9.09
s
i "Sound" 0   .95 "arrives-last"
i "Room"  0   .95 .1 .7
i "Bell"  0   .5 .4 9.09
i "Bell"  .22 .5 .2 9.09
i "Bell"  .44 .5 .1 9.09

; --- Results
s
i "Sound" 0   .6 "board"
i "Air"   0   .4 .4 500 1100 .6 .7
i "Thud"  .34 .22 .4 170 90
i "Click" .34 .05 .25 600
s
i "Sound" 0   1.3 "last-board"
i "Room"  0   1.3 .1 .7
i "Air"   0   .4 .4 500 1100 .6 .7
i "Thud"  .34 .22 .4 170 90
i "Bell"  .36 .9 .14 9.02
i "Bell"  .4  .9 .14 9.06
i "Bell"  .44 .85 .14 9.09
s
i "Sound" 0 .4 "stamp"
i "Thud"  0 .3 .6 210 70
i "Burst" 0 .12 .4 3000 400
i "Click" 0 .05 .3 700
s
i "Sound" 0   .9 "duel-won"
i "Room"  0   .9 .1 .6
i "Note"  0   .4 .3 8.07
i "Note"  .12 .4 .3 8.11
i "Note"  .24 .65 .35 9.07
s
i "Sound" 0   .9 "duel-lost"
i "Room"  0   .9 .1 .6
i "Note"  0   .4 .3 8.07
i "Note"  .15 .75 .35 8.00
s
i "Sound" 0   .7 "duel-drawn"
i "Note"  0   .3 .3 8.07
i "Note"  .15 .5 .3 8.07

; --- Records: the same chord, fuller each time
s
i "Sound" 0   .5 "page"
i "Air"   0   .45 .4 700 1600 .9 .45
i "Crumbs" .05 .35 .3 1500 90
s
i "Sound" 0 .9 "new-record"
i "Room"  0 .9 .1 .7
i "Bell"  0 .9 .3 10.02
i "Bell"  .12 .75 .2 10.09
s
i "Sound" 0 1.2 "third-place"
i "Room"  0 1.2 .1 .75
i "Bell"  0 1.1 .25 8.07
i "Pad"   0 1.1 .15 8.00
s
i "Sound" 0 1.2 "second-place"
i "Room"  0 1.2 .1 .75
i "Bell"  0 1.1 .2 8.07
i "Bell"  0 1.1 .2 9.00
i "Pad"   0 1.1 .15 8.00
s
i "Sound" 0 1.2 "first-place"
i "Room"  0 1.2 .1 .75
i "Bell"  0 1.1 .18 8.07
i "Bell"  0 1.1 .18 9.00
i "Bell"  0 1.1 .18 9.04
i "Pad"   0 1.1 .15 8.00
i "Pad"   0 1.1 .12 8.07
s
i "Sound" 0 1.5 "all-places"
i "Room"  0 1.5 .1 .8
i "Bell"  0 1.4 .15 8.07
i "Bell"  0 1.4 .15 9.00
i "Bell"  0 1.4 .15 9.04
i "Bell"  0 1.4 .15 9.07
i "Bell"  .08 1.3 .1 10.00
i "Pad"   0 1.4 .15 8.00
i "Pad"   0 1.4 .12 8.07
i "Pad"   0 1.4 .1 9.04
</CsScore>
</CsoundSynthesizer>
