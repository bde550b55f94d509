<CsoundSynthesizer>
<CsInstruments>
#include "effects.orc"

; A crack, a body that roars, and a tail.
instr Blast  ; loudness, size (1: an aircraft), edge of the crack
  schedule "Burst", 0, .1 * p5, p4 * .6, p6, p6 * .15
  schedule "Thud", 0, .7 * p5, p4 * .6, 150 / p5, 42 / p5
  schedule "Thud", .06 * p5, .8 * p5, p4 * .35, 110 / p5, 36 / p5
  schedule "Burst", .01, .8 * p5, p4 * .5, p6 * .5, p6 * .07
  schedule "Burst", .03, p3 - .04, p4 * .5, p6 * .2, 160
endin
</CsInstruments>
<CsScore>
; --- Destroyed close by
i "Sound" 0   2 "near1"
i "Room"  0   2 .08 .75
i "Blast" 0   1.9 .75 1 7000
i "Crumbs" .12 1.4 .16 900 40
s
i "Sound" 0   2 "near2"
i "Room"  0   2 .08 .75
i "Blast" 0   1.9 .75 1.12 6200
i "Blast" .11 1.2 .3 .8 4000
i "Crumbs" .15 1.4 .16 800 40
s
i "Sound" 0   2 "near3"
i "Room"  0   2 .08 .75
i "Blast" 0   1.9 .75 .92 7600
i "Metal" .02 .6 .06 240
i "Crumbs" .1 1.5 .2 1050 35

; --- Further off: no crack, then hardly more than a thud
s
i "Sound" 0   2 "middle1"
i "Room"  0   2 .1 .8
i "Blast" 0   1.9 .65 1.1 1800
s
i "Sound" 0   2 "middle2"
i "Room"  0   2 .1 .8
i "Blast" 0   1.9 .65 1.25 1500
i "Blast" .13 1.3 .25 1 900
s
i "Sound" 0   1.6 "far1"
i "Room"  0   1.6 .14 .85
i "Thud"  0   .6 .5 88 40
i "Burst" .01 1.5 .4 480 90
s
i "Sound" 0   1.6 "far2"
i "Room"  0   1.6 .14 .85
i "Thud"  0   .6 .5 78 36
i "Burst" .01 1.5 .4 420 90

; --- A turret breaks into pieces
s
i "Sound" 0   1.7 "turret1"
i "Blast" 0   1.4 .65 .8 6000
i "Metal" .02 .6 .1 330
i "Crumbs" .06 1.6 .4 950 70
i "Metal" .5  .3 .06 620
i "Metal" .8  .25 .04 480
s
i "Sound" 0   1.7 "turret2"
i "Blast" 0   1.4 .65 .88 5600
i "Metal" .02 .6 .1 280
i "Crumbs" .06 1.6 .4 820 75
i "Metal" .42 .3 .05 520
i "Metal" .9  .25 .04 700

; --- One that reaches others: a deep wave
s
i "Sound" 0   2.6 "spreads"
i "Room"  0   2.6 .12 .85
i "Thud"  0   1.4 .7 80 30
i "Thud"  .15 1.5 .4 64 28
i "Air"   0   2.4 .4 140 420 .9 .25
i "Burst" .02 2.5 .4 900 80
</CsScore>
</CsoundSynthesizer>
