<CsoundSynthesizer>
<CsInstruments>
#include "effects.orc"

; A soft tick: a short drop in pitch, as of a fingertip on wood.
instr Tick  ; pitch, loudness
  aPitch expseg p4 * 1.6, .012, p4, 1, p4
  aShape expseg .001, .002, 1, p3 - .002, .001
  aTone poscil p5 * aShape, aPitch
  out aTone
endin

; A small marimba: a tone and its fourth partial, which is gone first.
instr Note  ; pitch, loudness
  aShape expseg .001, .004, 1, p3 - .004, .001
  aFirst expseg .001, .002, 1, .06, .001, 1, .001
  aTone poscil p5 * aShape, cpspch(p4)
  aKnock poscil p5 * .25 * aFirst, cpspch(p4) * 4
  out aTone + aKnock
endin
</CsInstruments>
<CsScore>
i "Sound" 0 .05 "cursor"
i "Tick"  0 .05 700 .3
s
i "Sound" 0   .22 "decide"
i "Note"  0   .15 9.00 .25
i "Note"  .07 .15 9.07 .3
s
i "Sound" 0   .22 "cancel"
i "Note"  0   .15 9.07 .28
i "Note"  .07 .15 9.00 .25
</CsScore>
</CsoundSynthesizer>
