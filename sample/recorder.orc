; Saves what is heard as wave files. A text that includes this has in its score, for each sound:
;
;   i "Sound" 0 .5 "cursor"     ; half a second from here on
;   i "Loop"  0 60 "canyon" 4   ; repeats after a minute; what still sounds then, for 4 s, goes on over its beginning
;
; and an "s" behind it, so that the next sound starts at 0 again.

instr +Sound
  aHeard[] monitor
  Sfile strcat strget(p4), ".wav"
  fout Sfile, 14, aHeard
endin

instr +Loop
  iLength = p3
  p3 = iLength + p5
  aHeard[] monitor
  Sloop strcat strget(p4), ".loop.wav"
  Stail strcat strget(p4), ".tail.wav"
  if timeinsts() < iLength + .5 / kr then
    fout Sloop, 14, aHeard
  else
    fout Stail, 14, aHeard
  endif
endin
