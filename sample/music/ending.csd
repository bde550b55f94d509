<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; The islands again, after all is over: their theme, quiet. C major at last, A minor only in passing.
t 0 80
i "Piece" 0  1 0 .53
i "Loop"  0 80 "ending" 6

#define EVENING(AT'CHORDS) #
i "Chords" $AT 16 "Pad" .42 "E3" $CHORDS
i "Chords" $AT 16 "Deep" .36 "E1" $CHORDS
i "Figure" $AT 16 "Guitar" .42 "E3" $CHORDS "1-5-8-9-0-9-8-5-"
#

$EVENING(0'"C F C G")
$EVENING(16'"C F C G")
i "Melody" 16 16 "Flute" .5 "G4 1.5 E5 1.5 D5 .5 E5 .5 | C5 3 B4 .5 C5 .5 | G4 1.5 E5 1.5 D5 .5 C5 .5 | D5 4"
$EVENING(32'"Am F G C")
i "Melody" 32 16 "Flute" .5 "A4 1.5 E5 1.5 D5 .5 E5 .5 | F5 2 E5 1 C5 1 | D5 1.5 B4 1.5 G4 1 | C5 4"
$EVENING(48'$SOAR_CHORDS)
i "Melody" 48 16 "Lead" .2 $SOAR
i "Melody" 48 16 "Flute" .36 $SOAR
$EVENING(64'"F G C C")
i "Melody" 64 16 "Flute" .5 "A4 1 C5 1 F5 2 | E5 1.5 D5 1.5 B4 1 | C5 4 | - 4"
i "Melody" 64 16 "Bell" .2 "- 8 | E5 2 G5 2 | C6 4"
e
</CsScore>
</CsoundSynthesizer>
