; What effects are made of. The first number behind an instrument's start and length is always its loudness.
sr = 32000
ksmps = 8
nchnls = 1
0dbfs = 1
seed 1

; --- Tones that die away

; A bare tone that glides.
instr Tone  ; loudness, from Hz, to Hz
  aPitch expseg p5, p3, p6
  aShape expseg .001, .004, 1, p3 - .004, .001
  aTone poscil p4 * aShape, aPitch
  out aTone
endin

; A marimba: its fourth partial is gone first.
instr Note  ; loudness, octave and semitone
  iPitch = cpspch(p5)
  aShape expseg .001, .004, 1, p3 - .004, .001
  aFirst expseg .001, .002, 1, .06, .001, 1, .001
  aTone poscil p4 * aShape, iPitch
  aKnock poscil p4 * .25 * aFirst, iPitch * 4
  out aTone + aKnock
endin

; A small glass bell.
instr Bell  ; loudness, octave and semitone
  iPitch = cpspch(p5)
  aShape expseg .001, .006, 1, p3 - .006, .001
  aTone poscil p4 * .7 * aShape, iPitch
  aBeat poscil p4 * .25 * aShape, iPitch * 1.004
  aOctave poscil p4 * .3 * aShape * aShape, iPitch * 2.002
  aGlass poscil p4 * .12 * aShape * aShape * aShape, iPitch * 5.4
  out aTone + aBeat + aOctave + aGlass
endin

; Several voices that swell and fade.
instr Pad  ; loudness, octave and semitone
  iPitch = cpspch(p5)
  aShape transeg 0, p3 * .25, 1, 1, p3 * .75, -3, 0
  aOne vco2 p4 * .4, iPitch * .997, 12
  aTwo vco2 p4 * .4, iPitch * 1.003, 12
  aLow poscil p4 * .4, iPitch / 2
  aSoft tone aOne + aTwo, 1500
  out (aSoft + aLow) * aShape
endin

; Struck metal: partials that don't fit each other.
instr Metal  ; loudness, Hz
  aShape expseg .001, .001, 1, p3 - .001, .001
  aOne poscil p4 * .4 * aShape, p5
  aTwo poscil p4 * .3 * aShape, p5 * 1.58
  aThree poscil p4 * .25 * aShape * aShape, p5 * 2.76
  aFour poscil p4 * .2 * aShape * aShape * aShape, p5 * 4.07
  out aOne + aTwo + aThree + aFour
endin

; --- Noise and blows

; Moving air: a band of noise that swells until `when`, a part of its length, and fades.
instr Air  ; loudness, from Hz, to Hz, width (a part of the pitch), when
  kPitch expseg p5, p3, p6
  aShape transeg 0, p3 * p8, 1.5, 1, p3 * (1 - p8), -2.5, 0
  aNoise rand 1, .5, 1
  aBand butterbp aNoise, kPitch, kPitch * p7
  aBand butterbp aBand, kPitch, kPitch * p7
  out aBand * aShape * p4 * .45 * sqrt(sr / 2 / (kPitch * p7))
endin

; A blow, and the noise that it leaves: all below an edge that comes down.
instr Burst  ; loudness, from Hz, to Hz
  kEdge expseg p5, p3, p6
  aShape expseg .01, .001, 1, p3 - .001, .02
  aEnd linseg 1, p3 * .6, 1, p3 * .4, 0
  aNoise rand 1, .5, 1
  aLow butterlp aNoise, kEdge
  aLow butterlp aLow, kEdge * 1.5
  out aLow * aShape * aEnd * p4 * .5 * sqrt(sqrt(sr / 2 / kEdge))
endin

; The heavy part of a blow: a tone that falls at once.
instr Thud  ; loudness, from Hz, to Hz
  aPitch expseg p5, p3 * .25, p6 * 1.2, p3 * .75, p6
  aShape expseg .001, .002, 1, p3 - .002, .01
  aEnd linseg 1, p3 * .6, 1, p3 * .4, 0
  aTone poscil 2, aPitch
  out tanh(aTone) * aShape * aEnd * p4
endin

; Something small and dry gives way.
instr Click  ; loudness, Hz
  aShape expseg 1, p3, .01
  aEnd linseg 1, p3 * .5, 1, p3 * .5, 0
  aShape = aShape * aEnd
  aTone poscil p4 * .7 * aShape * aShape, p5
  aNoise rand p4 * .5, .5, 1
  aEdge butterbp aNoise * aShape * aShape * aShape, p5 * 2, p5
  out aTone + aEdge
endin

; Many small clicks, fewer and fewer: debris, leaves, paper, pebbles.
instr Crumbs  ; loudness, Hz, how many a second
  aShape expseg .001, .01, 1, p3 - .01, .01
  aSeeds dust2 1, p6
  aClose reson aSeeds, p5, p5 * .4, 2
  aHigh reson aSeeds, p5 * 2.3, p5, 2
  out (aClose + aHigh) * aShape * p4 * .8
endin

; --- What repeats after `period` seconds without a seam. Pitches are whole numbers of waves in that time.

instr Wind  ; loudness, Hz, width (a part of the pitch), period
  iNoise ftgenonce 0, 0, -p7 * sr, 21, 1, 1
  aNoise poscil 1, 1 / p7, iNoise
  aBand butterbp aNoise, p5, p5 * p6
  aBand butterbp aBand, p5, p5 * p6
  out aBand * p4 * .45 * sqrt(sr / 2 / (p5 * p6))
endin

; A rotor: a tone with its harmonics, which trembles.
instr Rotor  ; loudness, Hz, trembles a second, how much (0 to 1)
  iWave ftgenonce 0, 0, 4096, 10, 1, .5, .4, .2, .15, .1, .05, .05
  aTremble poscil p7 / 2, p6
  aTone poscil p4 * .5, p5, iWave
  out aTone * (1 - p7 / 2 + aTremble)
endin

; The thin tone of a turbine, which sways a little in pitch.
instr Whine  ; loudness, Hz, sways a second, how far (Hz)
  aSway poscil p7, p6
  aTone poscil p4, p5 + aSway
  out aTone
endin

; --- The last ones hear all others

; A room around what sounds.
instr +Room  ; loudness, size (0 to 1)
  aHeard monitor
  aLeft, aRight reverbsc aHeard, aHeard * .7, p5, 6000, sr, 0
  out (aLeft + aRight) * p4
endin

#include "recorder.orc"
