<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; The best of all: calm, a little proud. C major.
t 0 96
i "Piece" 0  1 0 .70
i "Loop"  0 80 "records" 5

#define BOARD(AT'CHORDS) #
i "Chords" $AT 16 "Pad" .34 "E3" $CHORDS
i "Figure" $AT 16 "Bass" .46 "E1" $CHORDS "1-----1-1---5-8-"
i "Figure" $AT 16 "Guitar" .32 "E3" $CHORDS "1.5.8.0.8.5.3.5."
i "Drums"  $AT 16 "Hat" .2 $HAT_EIGHTHS
#

$BOARD(0'"C F C G")
$BOARD(16'"C F C G")
i "Melody" 16 16 "Brass" .3 "G4 1.5 E5 1.5 D5 .5 E5 .5 | C5 3 B4 .5 C5 .5 | G4 1.5 E5 1.5 D5 .5 C5 .5 | D5 4"
$BOARD(32'$SOAR_CHORDS)
i "Melody" 32 16 "Brass" .28 $SOAR
i "Drums"  32 32 "Kick" .6 $KICK_ROCK
i "Drums"  32 32 "Snare" .3 $SNARE
$BOARD(48'"F G C C")
i "Melody" 48 16 "Brass" .28 "C5 1 F5 1 A5 2 | G5 2 F5 1 D5 1 | E5 1.5 G5 1.5 E5 1 | C5 4"
$BOARD(64'"Am F G G")
i "Melody" 64 16 "Bell" .25 "C5 2 E5 2 | F5 2 C5 2 | D5 4 | B4 4"
e
</CsScore>
</CsoundSynthesizer>
