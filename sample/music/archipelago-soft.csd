<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; The islands for those who want to rest. A minor; strings in slow waves.
t 0 76
i "Piece" 0  1 0 .51
i "Loop"  0 80 "archipelago-soft" 6

#define WAVES(AT'CHORDS) #
i "Chords" $AT 16 "Pad" .42 "E3" $CHORDS
i "Chords" $AT 16 "Deep" .36 "E1" $CHORDS
i "Figure" $AT 16 "Guitar" .36 "E3" $CHORDS "1-5-8-0-8-5-3-5-"
#

$WAVES(0'$RISE_CHORDS)
$WAVES(16'$RISE_CHORDS)
i "Melody" 16 16 "Flute" .5 $RISE
$WAVES(32'$ASK_CHORDS)
i "Melody" 32 16 "Flute" .5 $ASK
$WAVES(48'$SOAR_CHORDS)
i "Melody" 48 16 "Flute" .45 $SOAR
i "Melody" 48 16 "Bell" .1 $SOAR
$WAVES(64'$HOME_CHORDS)
i "Melody" 64 16 "Flute" .5 $HOME
e
</CsScore>
</CsoundSynthesizer>
