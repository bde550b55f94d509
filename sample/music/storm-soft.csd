<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; The storm from behind a window: its chant, very slowly. D minor.
t 0 80
i "Piece" 0  1 -7 .59
i "Loop"  0 80 "storm-soft" 6

#define RAIN(AT'CHORDS) #
i "Chords" $AT 16 "Pad" .42 "G3" $CHORDS
i "Figure" $AT 16 "Glint" .1 "G4" $CHORDS "1..5.3..8..5.3.."
i "Figure" $AT 16 "Deep" .42 "B1" $CHORDS "1-------5-------"
i "Drums"  $AT 16 "Tom" .22 "x.....o........."
#

$RAIN(0'"Am Am F E")
$RAIN(16'$ASK_CHORDS)
i "Melody" 16 16 "Brass" .22 $CHANT
$RAIN(32'$ASK_CHORDS)
i "Melody" 32 16 "Brass" .18 $CHANT
i "Melody" 32 16 "Flute" .5 $ASK
$RAIN(48'"Dm Am Dm E")
i "Melody" 48 16 "Flute" .5 "A5 2 F5 1 D5 1 | E5 3 D5 .5 C5 .5 | A5 2 F5 1 D5 1 | E5 4"
$RAIN(64'$HOME_CHORDS)
i "Melody" 64 16 "Flute" .5 $HOME
e
</CsScore>
</CsoundSynthesizer>
