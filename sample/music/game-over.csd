<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; The game is over: the theme's first bar, falling.
t 0 92
i "Piece" 0 1 0 .74
i "Sound" 0 7.6 "game-over"
i "Melody" 0 4 "Lead" .4 "E5 1 D5 .5 C5 .5 A4 2"
i "Chords" 0 4 "Pad" .45 "E3" "Fmaj7 Am"
i "Melody" 0 4 "Deep" .5 "F1 2 A1 2"
i "Melody" 3 1 "Bell" .2 "A3 1"
e
</CsScore>
</CsoundSynthesizer>
