<CsoundSynthesizer>
<CsInstruments>
#include "effects.orc"

; Like the player's gun, but duller and without a crack of its own.
instr Shot  ; loudness, Hz of its body, edge of its crack
  iLoudness = p4 * random(.85, 1)
  iPitch = p5 * random(.95, 1.05)
  schedule "Burst", 0, p3, iLoudness * .7, p6, p6 * .15
  schedule "Thud", 0, p3, iLoudness * .8, iPitch * 1.7, iPitch * .8
endin
</CsInstruments>
<CsScore>
; --- They pass
i "Sound" 0   .8 "passes1"
i "Air"   0   .8 .6 1500 420 .6 .3
i "Air"   0   .7 .25 2800 1000 .4 .3
s
i "Sound" 0   .8 "passes2"
i "Air"   0   .8 .6 1300 380 .6 .26
i "Air"   0   .7 .25 2500 900 .4 .26
s
i "Sound" 0   1.1 "head-on"
i "Air"   0   1.1 .6 1300 320 .6 .25
i "Air"   0   1  .2 1900 640 .05 .25
i "Rotor" .1  .8 .08 84 9 .6
s
i "Sound" 0   1.6 "large-one"
i "Air"   0   1.6 .6 480 160 .8 .35
i "Air"   0   1.4 .25 1100 400 .5 .35
i "Thud"  .35 1.1 .3 70 42

; --- Their engines
s
i "Loop"  1 1 "drone" 0
i "Rotor" 0 2 .4 138 23 .6
i "Rotor" 0 2 .2 141 19 .6
i "Wind"  0 2 .12 900 .5 1
s
i "Loop"  2 2 "pursuer" 0
i "Wind"  0 4 .4 1100 .5 2
i "Wind"  0 4 .2 2300 .3 2
i "Whine" 0 4 .12 620 1.5 8
s
i "Loop"  2 2 "ram" 0
i "Wind"  0 4 .5 380 .8 2
i "Rotor" 0 4 .35 58 11 1
i "Rotor" 0 4 .2 87 7 1
i "Wind"  0 4 .15 1500 .5 2
s
i "Loop"  2 2 "escort" 0
i "Wind"  0 4 .45 520 .7 2
i "Wind"  0 4 .15 1500 .5 2
i "Whine" 0 4 .08 440 .5 2
i "Rotor" 0 4 .12 110 5 .2
s
i "Loop"  2 2 "ace" 0
i "Wind"  0 4 .45 560 .7 2
i "Wind"  0 4 .15 1700 .5 2
i "Whine" 0 4 .09 466 2 9
i "Whine" 0 4 .09 494 1.5 7
i "Rotor" 0 4 .12 116 7 .4
s
i "Loop"  2 2 "bomber" 0
i "Rotor" 0 4 .35 46 3 .4
i "Rotor" 0 4 .3  47 2.5 .4
i "Rotor" 0 4 .12 92 5 .5
i "Wind"  0 4 .4 240 .9 2
i "Wind"  0 4 .1 900 .6 2

; --- Their guns
s
i "Loop"  0 1 "turret" .2
{ 4 N
i "Shot"  [$N * .25] .2 .5 68 1900
}
s
i "Loop"  0 1 "gun" .1
{ 12 N
i "Shot"  [$N / 12] .05 .45 190 3600
}

; --- Their shots
s
i "Sound" 0   1.4 "guided-missile"
i "Burst" 0   .1 .4 2600 600
i "Air"   0   1.4 .5 1200 600 .5 .15
i "Tone"  .1  .14 .2 990 990
i "Tone"  .35 .14 .2 990 990
i "Tone"  .6  .14 .16 990 990
s
i "Sound" 0   1.2 "missile"
i "Burst" 0   .1 .4 2600 600
i "Thud"  0   .2 .3 140 60
i "Air"   0   1.2 .55 1250 450 .5 .15
s
i "Sound" 0   .5 "placed-mine"
i "Tone"  0   .2 .5 150 420
i "Burst" 0   .06 .2 1500 500
i "Air"   0   .45 .15 700 500 .6 .2
s
i "Sound" 0   1 "mine"
i "Tone"  0   .2 .5 140 380
i "Burst" 0   .06 .2 1500 500
i "Rotor" .1  .85 .2 74 14 .9
i "Air"   .05 .9 .2 800 400 .4 .2
s
i "Sound" 0   1.8 "shell"
i "Thud"  0   .35 .5 110 48
i "Burst" 0   .2 .4 1700 300
i "Air"   .05 1.7 .4 1050 420 .06 .35
i "Air"   .05 1.7 .25 500 300 .6 .3

; --- Under way
s
i "Sound" 0   .6 "missile-passes"
i "Air"   0   .6 .6 2300 700 .45 .32
i "Air"   0   .5 .2 1500 800 .05 .32
s
i "Loop"  2 2 "mine-hums" 0
i "Rotor" 0 4 .3 92 1 .9
i "Whine" 0 4 .3 110 .5 0
i "Whine" 0 4 .3 112 .5 0

; --- What happens to them
s
i "Sound" 0 .1 "gun-hits1"
i "Click" 0 .06 .45 1500
i "Metal" 0 .09 .2 1250
s
i "Sound" 0 .1 "gun-hits2"
i "Click" 0 .06 .45 1350
i "Metal" 0 .09 .2 1120
s
i "Sound" 0 .1 "gun-hits3"
i "Click" 0 .06 .45 1650
i "Metal" 0 .09 .2 1400
s
i "Sound" 0   .6 "hatch"
i "Air"   0   .4 .25 500 800 .7 .5
i "Thud"  .33 .25 .5 150 70
i "Metal" .33 .25 .15 260
</CsScore>
</CsoundSynthesizer>
