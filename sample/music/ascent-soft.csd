<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; Up, without any hurry: bells, and a theme that rises by a whole tone once. A minor, B minor.
t 0 72
i "Piece" 0  1 0 .52
i "Loop"  0 72 "ascent-soft" 6

#define CLOUDS(AT'CHORDS) #
i "Chords" $AT 16 "Pad" .45 "E3" $CHORDS
i "Chords" $AT 16 "Deep" .4 "E1" $CHORDS
i "Figure" $AT 16 "Glint" .1 "A4" $CHORDS "1...3...5...8..."
#

$CLOUDS(0'$RISE_CHORDS)
i "Melody"  0 16 "Bell" .22 "A5 2 E6 2 | C6 4 | G5 2 E6 2 | D6 4"
$CLOUDS(16'$RISE_CHORDS)
i "Melody" 16 16 "Flute" .5 $RISE
i "Piece"  32  1 2 .52
$CLOUDS(32'$SOAR_CHORDS)
i "Melody" 32 16 "Flute" .45 $SOAR
$CLOUDS(48'$HOME_CHORDS)
i "Melody" 48 16 "Flute" .5 $HOME
i "Piece"  64  1 0 .52
i "Chords" 64  8 "Pad" .45 "E3" "E E7"
i "Chords" 64  8 "Deep" .4 "E1" "E5 E5"
i "Melody" 64  8 "Bell" .22 "B5 2 Gs5 2 | E5 4"
e
</CsScore>
</CsoundSynthesizer>
