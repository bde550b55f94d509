<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; The fortress from far away: theme, chant and gallop, each as if it were remembered. A minor.
t 0 84
i "Piece" 0  1 0 .57
i "Loop"  0 80 "fortress-soft" 6

#define HALLS(AT'CHORDS) #
i "Chords" $AT 16 "Pad" .42 "E3" $CHORDS
i "Figure" $AT 16 "Bass" .36 "E1" $CHORDS "1-----1-1-----5-"
#

$HALLS(0'$ASK_CHORDS)
i "Melody"  0 16 "Brass" .24 $CHANT
$HALLS(16'$ASK_CHORDS)
i "Melody" 16 16 "Brass" .2 $CHANT
i "Melody" 16 16 "Guitar" .4 $GALLOP
$HALLS(32'$ASK_CHORDS)
i "Melody" 32 16 "Brass" .18 $CHANT
i "Melody" 32 16 "Guitar" .34 $GALLOP
i "Melody" 32 16 "Flute" .5 $ASK
$HALLS(48'$SOAR_CHORDS)
i "Melody" 48 16 "Flute" .45 $SOAR
i "Figure" 48 16 "Glint" .1 "A4" $SOAR_CHORDS "1.3.5.8.5.3.5.8."
$HALLS(64'$HOME_CHORDS)
i "Melody" 64 16 "Flute" .5 $HOME
i "Melody" 64 16 "Guitar" .3 $HOME
e
</CsScore>
</CsoundSynthesizer>
