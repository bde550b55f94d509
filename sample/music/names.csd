<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; For whoever writes his name: calm, without hurry. C major.
t 0 88
i "Piece" 0  1 0 .83
i "Loop"  0 48 "names" 5
i "Chords" 0 48 "Pad" .36 "E3" "Fmaj7 G Am Em Fmaj7 G C C Fmaj7 G Em E7"
i "Figure" 0 48 "Bass" .4 "E1" "F G A5 E5 F G C C F G E5 E5" "1-----1---5-----"
i "Figure" 0 48 "Guitar" .4 "E3" "Fmaj7 G Am Em Fmaj7 G C C Fmaj7 G Em E7" "1-5-8-0-8-5-3-5-"
i "Melody" 16 16 "Bell" .25 "C5 1 F5 1 A5 2 | G5 2 F5 1 D5 1 | E5 1.5 G5 1.5 E5 1 | C5 4"
i "Drums"  16 32 "Hat" .2 $HAT_OFF
e
</CsScore>
</CsoundSynthesizer>
