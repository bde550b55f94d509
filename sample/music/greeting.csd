<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; Somebody holds a button while the game starts.
t 0 120
i "Piece" 0 1 0 .54
i "Sound" 0 4 "greeting"
i "Melody" 0 2 "Bell" .4 "A4 .5 E5 .5 A5 1"
e
</CsScore>
</CsoundSynthesizer>
