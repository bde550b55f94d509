<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; The same with nothing but air under it.
t 0 72
i "Piece" 0  1 0 .52
i "Loop"  0 36 "names-soft" 5
i "Chords" 0 32 "Pad" .45 "E3" "Fmaj7 G Am Em Fmaj7 G C C"
i "Chords" 0 32 "Deep" .36 "E1" "F G A5 E5 F G C C"
i "Chords" 32 4 "Pad" .45 "E3" "Gsus G"
i "Chords" 32 4 "Deep" .36 "E1" "G G"
i "Melody" 16 16 "Flute" .45 "C5 1 F5 1 A5 2 | G5 2 F5 1 D5 1 | E5 1.5 G5 1.5 E5 1 | C5 4"
e
</CsScore>
</CsoundSynthesizer>
