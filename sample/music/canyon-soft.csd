<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; The canyon in the evening: three, three and two, on plucked strings. B minor.
t 0 96
i "Piece" 0  1 2 .59
i "Loop"  0 96 "canyon-soft" 6

#define STONES(AT'CHORDS) #
i "Chords" $AT 16 "Pad" .4 "D3" $CHORDS
i "Figure" $AT 16 "Guitar" .36 "D3" $CHORDS "1..5..8.3..5..8."
i "Figure" $AT 16 "Deep" .4 "D1" $CHORDS "1-----1---5-----"
#

$STONES(0'$ASK_CHORDS)
$STONES(16'$ASK_CHORDS)
i "Melody" 16 16 "Guitar" .5 $GALLOP
$STONES(32'$ASK_CHORDS)
i "Melody" 32 16 "Guitar" .45 $GALLOP
i "Melody" 32 16 "Flute" .36 $CHANT
$STONES(48'$SOAR_CHORDS)
i "Melody" 48 16 "Flute" .45 $SOAR
$STONES(64'$PEAK_CHORDS)
i "Melody" 64 16 "Flute" .45 $PEAK
$STONES(80'$ASK_CHORDS)
i "Melody" 80 16 "Flute" .45 $ASK
e
</CsScore>
</CsoundSynthesizer>
