<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; Between walls: fast, in three, three and two. B minor.
t 0 150
i "Piece" 0   1 2 .56
i "Loop"  0 176 "canyon" 5

#define WALLS(AT'CHORDS) #
i "Figure" $AT 16 "Bass" .58 "D1" $CHORDS "1-.1-.8.1-.1-.5."
i "Chords" $AT 16 "Pad" .24 "D3" $CHORDS
i "Drums"  $AT 16 "Kick" .72 "x.....x...x....."
i "Drums"  $AT 16 "Hat" .24 $HAT_EIGHTHS
#
#define STABS(AT'CHORDS) #
i "Figure" $AT 16 "Guitar" .3 "D3" $CHORDS "1..5..8.1..5..8."
i "Drums"  $AT 16 "Snare" .38 $SNARE
#

; In between the walls.
$WALLS(0'$ASK_CHORDS)
i "Figure"  0 16 "Guitar" .3 "D3" $ASK_CHORDS "1..5..8.1..5..8."
i "Drums"  12  4 "Tom" .4 "x..x..x.x..x..xx"

; The theme's steps, at a gallop.
$WALLS(16'$ASK_CHORDS)
$STABS(16'$ASK_CHORDS)
i "Melody" 16 16 "Lead" .42 $GALLOP
$WALLS(32'$ASK_CHORDS)
$STABS(32'$ASK_CHORDS)
i "Melody" 32 16 "Lead" .42 $GALLOP
i "Melody" 32 16 "Brass" .2 $CHANT
i "Crash"  16  4 0 .3

; A wider place: the middle of the theme, with the gallop under it.
$WALLS(48'$SOAR_CHORDS)
$STABS(48'$SOAR_CHORDS)
i "Melody" 48 16 "Lead" .38 $SOAR
i "Figure" 48 16 "Glint" .16 "G4" $SOAR_CHORDS "1..3..5.8..5..3."
$WALLS(64'$PEAK_CHORDS)
$STABS(64'$PEAK_CHORDS)
i "Melody" 64 16 "Lead" .38 $PEAK
i "Figure" 64 16 "Glint" .16 "G4" $PEAK_CHORDS "1..3..5.8..5..3."
i "Crash"  48  4 0 .3

; Narrow: bass and drums alone, then strings.
i "Figure" 80 32 "Bass" .6 "D1" "Am Am Am Am Am Am F E" "1-.1-.8.1-.1-.5."
i "Drums"  80 32 "Kick" .72 "x.....x...x....."
i "Drums"  80 32 "Tom" .35 "...x..x....x..x."
i "Figure" 96 16 "Guitar" .36 "D3" "Am Am F E" "1..5..8.3..5..8."
i "Rise"  104  8 0 .3

; The theme itself over all that was.
$WALLS(112'$ASK_CHORDS)
$STABS(112'$ASK_CHORDS)
i "Melody" 112 16 "Lead" .42 $ASK
i "Melody" 112 16 "Glint" .3 $GALLOP
$WALLS(128'$HOME_CHORDS)
$STABS(128'$HOME_CHORDS)
i "Melody" 128 16 "Lead" .42 $HOME
i "Crash"  112  4 0 .3

; Out of it, and into the next.
$WALLS(144'$ASK_CHORDS)
$STABS(144'$ASK_CHORDS)
i "Melody" 144 16 "Lead" .42 $GALLOP
i "Melody" 144 16 "Brass" .2 $CHANT
$WALLS(160'"Am G F E")
i "Figure" 160 16 "Guitar" .3 "D3" "Am G F E" "1..5..8.1..5..8."
i "Drums"  172  4 "Tom" .45 $TOM_FILL
e
</CsScore>
</CsoundSynthesizer>
