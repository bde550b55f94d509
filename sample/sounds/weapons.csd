<CsoundSynthesizer>
<CsInstruments>
#include "effects.orc"

; One shot of a gun: a dry crack, a short body, and a little difference each time.
instr Shot  ; loudness, Hz of its body, edge of its crack
  iLoudness = p4 * random(.85, 1)
  iPitch = p5 * random(.94, 1.06)
  schedule "Burst", 0, .07, iLoudness * .9, p6, p6 * .2
  schedule "Thud", 0, .08, iLoudness * .7, iPitch * 1.8, iPitch * .7
  schedule "Click", .004, .03, iLoudness * .25, iPitch * 7
endin

; A motor that lights: a blow, and the hiss of what leaves.
instr Rocket  ; loudness, from Hz, to Hz
  schedule "Burst", 0, .3, p4 * .5, 3600, 700
  schedule "Thud", 0, .22, p4 * .4, 150, 60
  schedule "Air", 0, p3, p4, p5, p6, .6, .06
  schedule "Air", 0, p3 * .9, p4 * .45, p5 * 2.4, p6 * 2, .4, .08
endin
</CsInstruments>
<CsScore>
; --- The gun: ten shots a second
i "Loop"  0 1 "gun" .1
{ 10 N
i "Shot"  [$N * .1] .09 .55 95 5200
}
s
i "Sound" 0   .5 "gun-stops"
i "Room"  0   .5 .15 .6
i "Burst" 0   .4 .3 1400 250
i "Thud"  0   .12 .3 150 70

; --- Missiles
s
i "Sound" 0   1.3 "missile1"
i "Rocket" 0  1.3 .6 1500 480
s
i "Sound" 0   1.3 "missile2"
i "Rocket" 0  1.3 .6 1650 520
s
i "Sound" 0   .2 "missile-back"
i "Click" 0   .05 .4 520
i "Click" .06 .06 .5 760
i "Metal" .06 .13 .08 1100
s
i "Sound" 0   .2 "none-left"
i "Click" 0   .05 .45 700
i "Click" .07 .05 .25 560
s
i "Sound" 0   1.4 "salvo"
i "Rocket" 0   1.1 .4 1500 480
i "Rocket" .08 1.1 .4 1700 540
i "Rocket" .16 1.2 .4 1900 600
s
i "Sound" 0   1.9 "fan"
i "Rocket" 0   1.2 .3 1400 450
i "Rocket" .07 1.2 .3 1550 500
i "Rocket" .14 1.2 .3 1700 550
i "Rocket" .21 1.2 .3 1850 600
i "Rocket" .28 1.2 .3 2000 650
i "Rocket" .35 1.4 .3 2150 700

; --- A target is marked
s
i "Sound" 0   .18 "mark"
i "Tone"  0   .07 .3 1175 1175
i "Tone"  .07 .1  .2 1175 1175
s
i "Sound" 0   .28 "mark-two"
i "Tone"  0   .08 .3 1175 1175
i "Tone"  .1  .16 .3 1319 1319
s
i "Sound" 0   .38 "mark-three"
i "Tone"  0   .08 .3 1175 1175
i "Tone"  .1  .08 .3 1319 1319
i "Tone"  .2  .16 .3 1568 1568

; --- Shots that miss
s
i "Sound" 0 .3 "ground1"
i "Thud"  0 .16 .5 170 65
i "Burst" 0 .2  .35 1100 250
i "Crumbs" .03 .25 .2 700 70
s
i "Sound" 0 .3 "ground2"
i "Thud"  0 .16 .5 150 60
i "Burst" 0 .22 .35 950 220
i "Crumbs" .02 .25 .2 620 80
s
i "Sound" 0 .3 "metal1"
i "Metal" 0 .28 .35 760
i "Burst" 0 .03 .3 6000 2000
s
i "Sound" 0 .3 "metal2"
i "Metal" 0 .28 .35 890
i "Burst" 0 .03 .3 6000 2000
s
i "Sound" 0 .35 "water1"
i "Burst" 0 .06 .3 3000 900
i "Air"   0 .34 .5 1000 2000 .6 .2
i "Tone"  .03 .08 .12 420 800
s
i "Sound" 0 .35 "water2"
i "Burst" 0 .06 .3 2700 800
i "Air"   0 .34 .5 900 1750 .6 .25
i "Tone"  .04 .08 .12 360 720
s
i "Sound" 0 .3 "rock1"
i "Burst" 0 .05 .5 5500 1200
i "Thud"  0 .1  .35 230 110
i "Crumbs" .02 .26 .4 1200 90
s
i "Sound" 0 .3 "rock2"
i "Burst" 0 .05 .5 5000 1100
i "Thud"  0 .1  .35 210 100
i "Crumbs" .02 .26 .4 1050 100
s
i "Sound" 0 .35 "ice1"
i "Burst" 0 .03 .3 6000 2500
i "Bell"  0 .2  .12 10.11
i "Bell"  .03 .25 .1 10.06
i "Crumbs" .01 .3 .35 2300 90
s
i "Sound" 0 .35 "ice2"
i "Burst" 0 .03 .3 6000 2500
i "Bell"  0 .2  .12 10.08
i "Bell"  .04 .25 .1 11.01
i "Crumbs" .01 .3 .35 2100 90
s
i "Sound" 0   1.1 "missile-hits"
i "Burst" 0   .07 .5 6000 1200
i "Thud"  0   .45 .65 150 46
i "Burst" .01 1.05 .4 1300 140
i "Crumbs" .06 .8 .12 800 40
</CsScore>
</CsoundSynthesizer>
