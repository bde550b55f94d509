<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; The same for those who hold Y: strings and a flute alone.
t 0 76
i "Piece" 0 1 0 .49
i "Sound" 0 90 "credits-soft"

#define STRINGS(AT'CHORDS) #
i "Chords" $AT 16 "Pad" .4 "E3" $CHORDS
i "Chords" $AT 16 "Deep" .36 "E1" $CHORDS
i "Figure" $AT 16 "Guitar" .42 "E3" $CHORDS "1-5-8-0-8-5-3-5-"
#

$STRINGS(0'$RISE_CHORDS)
i "Melody"  0 16 "Flute" .5 $RISE
$STRINGS(16'$ASK_CHORDS)
i "Melody" 16 16 "Flute" .5 $ASK
$STRINGS(32'$SOAR_CHORDS)
i "Melody" 32 16 "Flute" .45 $SOAR
$STRINGS(48'$PEAK_CHORDS)
i "Melody" 48 16 "Flute" .45 $PEAK
$STRINGS(64'$HOME_CHORDS)
i "Melody" 64 16 "Flute" .5 $HOME
i "Chords" 80  4 "Pad" .4 "E3" "A"
i "Chords" 80  4 "Deep" .4 "E1" "A5"
i "Melody" 80  4 "Bell" .25 "A4 1 E5 1 Cs6 2"
e
</CsScore>
</CsoundSynthesizer>
