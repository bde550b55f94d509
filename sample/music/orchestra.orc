; The instruments that all music shares: warm synthesisers, a driving bass, gated drums, and the room they stand in.
; Each is told its pitch in Hz and how loud it is.
sr = 32000
ksmps = 32
nchnls = 2
0dbfs = 1
seed 1

#include "notation.orc"

gaLeft, gaRight init 0          ; what is heard as it is
gaRoomLeft, gaRoomRight init 0  ; what the room answers to
gaEcho init 0                   ; what comes back after three sixteenths, from side to side
gkDuck init 1                   ; soft sounds make way for the kick

opcode Heard, 0, aaii  ; left and right; how much goes to the room, and to the echo
  aLeft, aRight, iRoom, iEcho xin
  gaLeft += aLeft
  gaRight += aRight
  gaRoomLeft += iRoom * aLeft
  gaRoomRight += iRoom * aRight
  gaEcho += iEcho * (aLeft + aRight)
endop

opcode Placed, aa, ai  ; a sound between left (0) and right (1)
  aSound, iPlace xin
  xout aSound * cos(iPlace * $M_PI_2), aSound * sin(iPlace * $M_PI_2)
endop

; Sings the theme: two saws that beat slowly, brighter at first, with a vibrato that comes late.
instr Lead
  iEnd = .12
  p3 += iEnd
  kShape linseg 0, .015, 1, .2, .8, p3 - .215 - iEnd, .75, iEnd, 0
  kWaver linseg 0, .25, 0, .4, .006, 1, .006
  kPitch = p4 * (1 + kWaver * poscil:k(1, 5.2))
  aSaw vco2 1, kPitch * 1.003
  aOther vco2 1, kPitch * .997
  aBelow vco2 .5, kPitch * .5, 2, .5
  kBright expseg 5600, .25, 3400, p3, 2600
  aSound moogladder2 (aSaw + aOther + aBelow) * .7, kBright + p4, .18
  aSound *= kShape * p5
  Heard aSound * .75, aSound * .7, .3, .22
endin

; The same tune from far: a soft hollow tone, almost a flute.
instr Flute
  iEnd = .25
  p3 += iEnd
  kShape linseg 0, .07, 1, p3 - .07 - iEnd, .8, iEnd, 0
  kWaver linseg 0, .3, 0, .5, .005, 1, .005
  kPitch = p4 * (1 + kWaver * poscil:k(1, 4.8))
  aTone poscil .7, kPitch
  aThird poscil .12, kPitch * 3
  aSecond poscil .16 * kShape, kPitch * 2
  aAir pinker
  aAir butterbp aAir, p4 * 2, p4
  aSound = (aTone + aSecond + aThird + aAir * .06) * kShape * p5
  Heard aSound * .7, aSound * .75, .5, .25
endin

; Chrome: a choir of saws whose brightness swells.
instr Brass
  iEnd = .15
  p3 += iEnd
  kShape linseg 0, .04, 1, .15, .85, p3 - .19 - iEnd, .8, iEnd, 0
  aLeft vco2 1, p4 * 1.004
  aRight vco2 1, p4 * .996
  aMiddle vco2 .8, p4
  kBright expseg p4 + 700, .09, p4 + 5000, .5, p4 + 3000, p3, p4 + 2200
  aLeft tone tone:a(aLeft + aMiddle, kBright), kBright
  aRight tone tone:a(aRight + aMiddle, kBright), kBright
  Heard aLeft * kShape * p5 * .55, aRight * kShape * p5 * .55, .3, .05
endin

; A wide, soft bed.
instr Pad
  iStart = min(.5, p3 * .4)
  iEnd = .6
  p3 += iEnd
  kShape linseg 0, iStart, 1, p3 - iStart - iEnd, .9, iEnd, 0
  aLeft vco2 1, p4 * 1.005
  aRight vco2 1, p4 * .995
  kBright = 1400 + 600 * poscil:k(1, .11, -1, rnd(1))
  aLeft tone tone:a(aLeft, kBright), kBright * 2
  aRight tone tone:a(aRight, kBright), kBright * 2
  kShape *= gkDuck * p5 * .28
  Heard aLeft * kShape, aRight * kShape, .4, 0
endin

; Drives: a saw and a square an octave lower, closed quickly by its filter.
instr Bass
  iEnd = .03
  p3 = p3 * .92 + iEnd
  kShape linseg 0, .004, 1, p3 - .004 - iEnd, .8, iEnd, 0
  aSaw vco2 .7, p4
  aSquare vco2 .6, p4, 10
  aBelow poscil .6, p4
  kBright expseg 2600 * (.4 + p5), .16, 600, p3, 400
  aSound moogladder2 aSaw + aSquare, kBright, .25
  aSound = (aSound + aBelow) * kShape * p5 * .42
  Heard aSound * .7, aSound * .7, .03, 0
endin

; A low tone that stays.
instr Deep
  iStart = min(.3, p3 * .3)
  iEnd = .4
  p3 += iEnd
  kShape linseg 0, iStart, 1, p3 - iStart - iEnd, .9, iEnd, 0
  aTone poscil .8, p4
  aSaw vco2 .5, p4 * 1.002
  aSaw tone tone:a(aSaw, 260), 400
  aSound = (aTone + aSaw) * kShape * p5 * .36
  Heard aSound * .7, aSound * .7, .08, 0
endin

; A string that is plucked.
instr Guitar
  p3 = max(p3, .3) + 1.2
  kShape linseg 1, p3 - .25, .6, .25, 0
  aString pluck 1, p4, p4, 0, 1
  aString tone aString, 7000
  aBody butterbp aString, 210, 160
  aLeft, aRight Placed (aString + aBody * .5) * kShape * p5 * .8, .35 + .3 * rnd(1)
  Heard aLeft, aRight, .3, .14
endin

; A short, bright drop.
instr Glint
  p3 = .32
  kShape expseg .01, .004, 1, p3 - .004, .004
  aSound vco2 1.1, p4, 10
  kBright expseg 8000, .12, 1200, p3, 800
  aSound tone tone:a(aSound, kBright), kBright
  aLeft, aRight Placed aSound * kShape * p5, .25 + .5 * rnd(1)
  Heard aLeft, aRight, .25, .2
endin

instr Bell
  p3 = 2.2
  kShape expseg .01, .003, 1, p3 - .003, .002
  aSound foscil kShape, p4, 1, 3.5, 1.8 * kShape
  aHigh poscil kShape * kShape * .3, p4 * 2.01
  aLeft, aRight Placed (aSound + aHigh) * p5 * .6, .3 + .4 * rnd(1)
  Heard aLeft, aRight, .5, .15
endin

instr Kick
  p3 = .3
  aPitch expseg 190, .035, 68, .25, 44
  kShape linseg 0, .002, 1, .09, .7, .19, 0
  aSound poscil kShape, aPitch
  aClick noise .25, 0
  aClick *= expseg:a(1, .008, .01, .3, .001)
  aSound = (aSound + aClick) * p5
  Heard aSound * .7, aSound * .7, .02, 0
  gkDuck linseg .35, .02, .35, .25, 1
endin

; A snare in a large room whose door is shut at once.
instr Snare
  p3 = .34
  aTone poscil expseg:k(.8, .09, .05, .3, .001), expseg:k(290, .04, 185, .3, 180)
  aNoise noise 1, 0
  aNoise butterbp aNoise, 3400, 5200
  aDry = aTone + aNoise * expseg:k(1.4, .07, .16, .3, .005)
  kGate linseg 0, .012, .6, .17, .42, .02, 0, .2, 0
  aLeft butterbp noise:a(1, 0), 1500, 2200
  aRight butterbp noise:a(1, 0), 1500, 2200
  Heard (aDry * .6 + aLeft * kGate) * p5, (aDry * .6 + aRight * kGate) * p5, .06, 0
endin

instr Tom  ; lower with each key that it is below C4
  p3 = .42
  aPitch expseg p4 * .75, .07, p4 * .46, .4, p4 * .4
  kShape linseg 0, .002, 1, .2, .5, .03, 0, .2, 0
  aSound poscil kShape, aPitch
  aNoise butterbp noise:a(1, 0), 900, 900
  aLeft, aRight Placed (aSound + aNoise * kShape * .25) * p5, .35 + .3 * rnd(1)
  Heard aLeft, aRight, .1, 0
endin

instr Hat
  p3 = .06
  aSound noise 1, 0
  aSound butterhp aSound, 7500
  aSound *= expseg:a(1, .045, .01, .1, .001) * p5 * 1.2
  Heard aSound * .6, aSound * .8, .04, 0
endin

instr OpenHat
  p3 = .24
  aSound noise 1, 0
  aSound butterhp aSound, 6500
  aSound *= expseg:a(1, .2, .03, .1, .001) * p5 * 1
  Heard aSound * .8, aSound * .6, .06, 0
endin

instr Crash
  p3 = 2.4
  aLeft butterhp noise:a(1, 0), 3800
  aRight butterhp noise:a(1, 0), 4100
  kShape expseg .6, .25, .25, p3, .003
  Heard aLeft * kShape * p5 * .9, aRight * kShape * p5 * .9, .2, 0
endin

; Air that rises until the next part begins.
instr Rise
  kShape expseg .02, p3 - .05, 1, .05, .01
  kPitch expseg 400, p3, 6000
  aLeft butterbp noise:a(1, 0), kPitch, kPitch * .5
  aRight butterbp noise:a(1, 0), kPitch * 1.1, kPitch * .5
  Heard aLeft * kShape * p5 * .5, aRight * kShape * p5 * .5, .3, 0
endin

instr +Room
  iEcho = giBeat * .75
  aLeft init 0
  aRight init 0
  aLeft delay gaEcho + aRight * .42, iEcho
  aRight delay aLeft, iEcho
  aLeft tone aLeft, 3200
  aWetLeft, aWetRight reverbsc gaRoomLeft + aLeft * .2, gaRoomRight + aRight * .2, .8, 6500
  aOutLeft pareq gaLeft + aLeft * .5 + aWetLeft * .7, 2200, 1.7, .7, 2  ; a little more of all that is high
  aOutRight pareq gaRight + aRight * .5 + aWetRight * .7, 2200, 1.7, .7, 2
  outs tanh(aOutLeft * giLoud / .8) * .8, tanh(aOutRight * giLoud / .8) * .8  ; as tape does with what is too loud
  clear gaLeft, gaRight, gaRoomLeft, gaRoomRight, gaEcho
endin

#include "recorder.orc"
