; How music is written here. A beat is a quarter; texts are read from left to right, and bars (|) are four beats long.
;
;   i "Piece"  0 1 -2 .8                                 ; a beat; semitones up for all that follows; how loud it is
;   i "Melody" 0 8 "Lead" .5 "A4 1.5 E5 2.5 | - 1 C5 3"  ; notes and their beats; - is a rest
;   i "Chords" 0 8 "Pad" .5 "E3" "Am F"                  ; as many beats for each; the lowest key that is pressed
;   i "Figure" 0 8 "Bass" .5 "E1" "Am F" "1.1-8.5."      ; sixteenths over each chord, by its steps: 1 3 5 7 8 9, and
;                                                          0 for the tenth; - holds a note, a dot is a rest
;   i "Drums"  0 8 "Kick" .5 "x...x...X...o..."          ; sixteenths, again and again: X is loud, o is soft
;
; Notes and chords have English names: Bf is B flat, Fs is F sharp; Am, A7, Am7, Amaj7, Asus, Adim, A5.

giBeat init .5  ; seconds
giShift init 0
giLoud init 1

instr Piece
  giBeat = p3
  giShift = p4
  giLoud = p5
  if active:i("Room") == 0 then
    schedule "Room", 0, -1
  endif
endin

opcode Letter, i, Si  ; the character at a place; 0 behind the end
  Stext, iPlace xin
  iLetter = 0
  if iPlace < strlen(Stext) then
    iLetter strchar Stext, iPlace
  endif
  xout iLetter
endop

opcode Word, Si, Si  ; the next word from a place on, and the place behind it
  Stext, iPlace xin
  while Letter(Stext, iPlace) == 32 do
    iPlace += 1
  od
  iEnd = iPlace
  while Letter(Stext, iEnd) > 32 do
    iEnd += 1
  od
  Sword = ""
  if iEnd > iPlace then
    Sword strsub Stext, iPlace, iEnd
  endif
  xout Sword, iEnd
endop

opcode Key, ii, S  ; a name's key above C, and how many letters it took
  Sname xin
  iKeys[] fillarray 9, 11, 0, 2, 4, 5, 7
  iLetter = Letter(Sname, 0) - 65
  if iLetter < 0 || iLetter > 6 then
    prints "No note has this name: %s\n", Sname
    exitnow 1
  endif
  iKey = iKeys[iLetter]
  iLength = 1
  if Letter(Sname, 1) == 115 && Letter(Sname, 2) != 117 then  ; s, but not of sus
    iKey += 1
    iLength = 2
  elseif Letter(Sname, 1) == 102 then
    iKey -= 1
    iLength = 2
  endif
  xout iKey, iLength
endop

opcode Pitch, i, S  ; "C4" is 60
  Sname xin
  iKey, iLength Key Sname
  xout iKey + 12 * (Letter(Sname, iLength) - 47)
endop

opcode Steps, i[], S  ; a chord's tones above C: 1 3 5 7
  Sname xin
  iKey, iLength Key Sname
  Skind strsub Sname, iLength
  iThird = 4
  iFifth = 7
  iSeventh = 12
  if strcmp(Skind, "m") == 0 then
    iThird = 3
  elseif strcmp(Skind, "m7") == 0 then
    iThird = 3
    iSeventh = 10
  elseif strcmp(Skind, "7") == 0 then
    iSeventh = 10
  elseif strcmp(Skind, "maj7") == 0 then
    iSeventh = 11
  elseif strcmp(Skind, "sus") == 0 then
    iThird = 5
  elseif strcmp(Skind, "dim") == 0 then
    iThird = 3
    iFifth = 6
  elseif strcmp(Skind, "5") == 0 then
    iThird = 0
  elseif strlen(Skind) > 0 then
    prints "No chord has this name: %s\n", Sname
    exitnow 1
  endif
  iSteps[] fillarray iKey, iKey + iThird, iKey + iFifth, iKey + iSeventh
  xout iSteps
endop

opcode Words, i, S
  Stext xin
  iWords = 0
  Sword, iPlace Word Stext, 0
  while strlen(Sword) > 0 do
    iWords += 1
    Sword, iPlace Word Stext, iPlace
  od
  xout iWords
endop

opcode Play, 0, Siiii  ; beats from now, beats, a key, how loud
  Sinstrument, iFrom, iBeats, iKey, iLoud xin
  schedule nstrnum(Sinstrument), iFrom * giBeat, iBeats * giBeat, cpsmidinn(iKey + giShift), iLoud
endop

instr Melody
  Sinstrument strget p4
  Stext strget p6
  iBeats = 0
  Sname, iPlace Word Stext, 0
  while strlen(Sname) > 0 do
    if strcmp(Sname, "|") == 0 then
      if abs(iBeats / 4 - round(iBeats / 4)) > .001 then
        prints "%g beats before a bar's end: %s\n", iBeats, Stext
        exitnow 1
      endif
    else
      Slength, iPlace Word Stext, iPlace
      iLength strtod Slength
      if strcmp(Sname, "-") != 0 then
        Play Sinstrument, iBeats, iLength, Pitch(Sname), p5
      endif
      iBeats += iLength
    endif
    Sname, iPlace Word Stext, iPlace
  od
  if abs(iBeats - p3 / giBeat) > .01 then
    prints "%g beats in place of %g: %s\n", iBeats, p3 / giBeat, Stext
    exitnow 1
  endif
  turnoff
endin

instr Chords
  Sinstrument strget p4
  iLowest Pitch strget(p6)
  Stext strget p7
  iLength = p3 / giBeat / Words(Stext)
  iBeats = 0
  Sname, iPlace Word Stext, 0
  while strlen(Sname) > 0 do
    iSteps[] Steps Sname
    iVoice = 0
    while iVoice < 4 do
      if iVoice < 3 || iSteps[3] - iSteps[0] < 12 then
        Play Sinstrument, iBeats, iLength, iLowest + (iSteps[iVoice] - iLowest + 240) % 12, p5
      endif
      iVoice += 1
    od
    iBeats += iLength
    Sname, iPlace Word Stext, iPlace
  od
  turnoff
endin

instr Figure
  Sinstrument strget p4
  iLowest Pitch strget(p6)
  Stext strget p7
  Sfigure strget p8
  iLength = p3 / giBeat / Words(Stext)
  iBeats = 0
  Sname, iPlace Word Stext, 0
  while strlen(Sname) > 0 do
    iSteps[] Steps Sname
    iRoot = iLowest + (iSteps[0] - iLowest + 240) % 12
    iStep = 0
    while iStep < iLength * 4 do
      iLetter Letter Sfigure, iStep % strlen(Sfigure)
      if iLetter < 45 || iLetter > 57 || iLetter == 47 then
        prints "No figure has such letters: %s\n", Sfigure
        exitnow 1
      elseif iLetter >= 48 then
        iAbove = 0
        if iLetter == 51 then
          iAbove = iSteps[1] - iSteps[0]
        elseif iLetter == 53 then
          iAbove = iSteps[2] - iSteps[0]
        elseif iLetter == 55 then
          iAbove = iSteps[3] - iSteps[0]
        elseif iLetter == 56 then
          iAbove = 12
        elseif iLetter == 57 then
          iAbove = 14
        elseif iLetter == 48 then
          iAbove = 12 + iSteps[1] - iSteps[0]
        endif
        iHeld = 1
        while iStep + iHeld < iLength * 4 && Letter(Sfigure, (iStep + iHeld) % strlen(Sfigure)) == 45 do
          iHeld += 1
        od
        Play Sinstrument, iBeats + iStep / 4, iHeld / 4, iRoot + iAbove, p5 * (iStep % 4 == 0 ? 1 : .85)
      endif
      iStep += 1
    od
    iBeats += iLength
    Sname, iPlace Word Stext, iPlace
  od
  turnoff
endin

instr Drums
  Sinstrument strget p4
  Sfigure strget p6
  iStep = 0
  while iStep < p3 / giBeat * 4 - .01 do
    iLetter Letter Sfigure, iStep % strlen(Sfigure)
    if iLetter != 46 then
      Play Sinstrument, iStep / 4, .25, 60 - giShift, p5 * (iLetter == 88 ? 1.3 : iLetter == 111 ? .5 : 1)
    endif
    iStep += 1
  od
  turnoff
endin
