<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; Night at noon: dark, and always on. D minor; the bass never rests, and the theme lies low.
t 0 138
i "Piece" 0   1 -7 .49
i "Loop"  0 144 "storm" 5

#define WIND(AT'CHORDS) #
i "Figure" $AT 16 "Bass" .6 "B1" $CHORDS "1111111811115831"
i "Chords" $AT 16 "Pad" .3 "G3" $CHORDS
i "Drums"  $AT 16 "Hat" .22 $HAT_FAST
#
#define THUNDER(AT) #
i "Drums"  $AT 16 "Kick" .75 "x..x..x...x.x..."
i "Drums"  $AT 16 "Snare" .4 $SNARE
i "Crash"  $AT  4 0 .3
#

; It comes closer.
$WIND(0'"Am Am F E")
i "Drums"   0 16 "Tom" .4 "x.....x.....x..."
i "Rise"    8  8 0 .3

; The chant, and the theme above it.
$WIND(16'$ASK_CHORDS)
$THUNDER(16)
i "Melody" 16 16 "Brass" .4 $CHANT
$WIND(32'$ASK_CHORDS)
$THUNDER(32)
i "Melody" 32 16 "Brass" .34 $CHANT
i "Melody" 32 16 "Lead" .45 $ASK

; Gusts from both sides.
$WIND(48'"Dm Am Dm E")
$THUNDER(48)
i "Melody" 48 16 "Lead" .45 "A5 1 F5 1 D5 1 A4 1 | E5 3 D5 .5 C5 .5 | A5 1 F5 1 D5 1 F5 1 | E5 2 Gs5 2"
i "Melody" 48 16 "Brass" .26 "- 2 D4 2 | C4 4 | - 2 D4 2 | B3 4"
$WIND(64'"Dm Am F E7")
$THUNDER(64)
i "Melody" 64 16 "Lead" .45 "A5 1 F5 1 D5 1 A4 1 | C5 3 D5 .5 E5 .5 | F5 1.5 E5 1.5 C5 1 | B4 4"
i "Melody" 64 16 "Brass" .26 "- 2 D4 2 | E4 4 | - 2 A3 2 | Gs3 4"
i "Drums"  76  4 "Tom" .5 $TOM_FILL

; Its eye: still air, and far thunder.
i "Chords" 80 16 "Pad" .42 "G3" "Am F Dm E"
i "Chords" 80 16 "Deep" .5 "B1" "A5 F5 D5 E5"
i "Melody" 80 16 "Flute" .5 "A4 2 E5 1 D5 .5 E5 .5 | C5 4 | A4 2 F5 2 | E5 3 - 1"
i "Figure" 80 16 "Glint" .1 "A4" "Am F Dm E" "1...5...8...5..."
i "Drums"  80 16 "Tom" .35 "x.....o........."
i "Rise"   88  8 0 .35

; All of it again, and back to where it began.
$WIND(96'$ASK_CHORDS)
$THUNDER(96)
i "Melody"  96 16 "Brass" .34 $CHANT
i "Melody"  96 16 "Lead" .45 $ASK
$WIND(112'$HOME_CHORDS)
$THUNDER(112)
i "Melody" 112 16 "Lead" .45 $HOME
i "Melody" 112 16 "Brass" .26 "E4 3 D4 .5 C4 .5 | A3 3 B3 .5 A3 .5 | G3 4 | E4 4"
$WIND(128'"Am G F E")
i "Drums"  128 16 "Kick" .7 $KICK_ROCK
i "Melody" 128 16 "Brass" .3 "A3 4 | G3 4 | F3 4 | E3 4"
i "Drums"  140  4 "Tom" .5 $TOM_FILL
e
</CsScore>
</CsoundSynthesizer>
