; Puts spoken lines behind a radio: a narrow band, some hiss, a click before and after. They are understood over the
; fight because consonants are raised, and all is driven until it is nearly as loud as its peaks.
sr = 22050
ksmps = 10
nchnls = 1
0dbfs = 1
seed 1

instr Line  ; the voice's file, the file that it becomes, how loud the voice is
  Svoice strget p4
  iStart = .07
  iEnd = iStart + filelen(Svoice)
  p3 = iEnd + .09
  aVoice diskin2 Svoice, 1
  aVoice delay aVoice, iStart
  aVoice butterhp butterhp:a(aVoice, 300), 300
  aVoice butterlp butterlp:a(aVoice, 3000), 3400
  aVoice += butterhp:a(aVoice, 1500)
  aVoice compress2 aVoice * p6, aVoice * p6, -60, -26, -20, 5, .004, .08, .01
  aVoice = tanh(aVoice * 18) * .75

  aHiss noise .035, 0
  aClick noise .3, 0
  kClick linseg 0, .002, 1, .006, 0, iEnd - .008, 0, .002, 1, .01, 0, 1, 0
  kOpen linseg 0, .002, 1, iEnd, 1, .012, 0, 1, 0
  aSound butterlp butterlp:a(aVoice + aHiss * kOpen + aClick * kClick, 3400), 3400
  aSound butterhp aSound, 300
  fout strget(p5), 14, tanh(aSound) * .95 * linseg:a(1, p3 - .01, 1, .01, 0)
endin
