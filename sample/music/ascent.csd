<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; Up through the clouds: slow. Each time the theme comes back it is a whole tone higher: A minor, B minor, C sharp minor.
t 0 92
i "Piece" 0   1 0 .59
i "Loop"  0 112 "ascent" 5

#define CLIMB(AT'CHORDS) #
i "Chords" $AT 16 "Pad" .4 "E3" $CHORDS
i "Figure" $AT 16 "Bass" .45 "E1" $CHORDS "1...1...1...1.5."
i "Figure" $AT 16 "Glint" .15 "A3" $CHORDS "1.3.5.8.9.8.5.3."
#
#define BEAT(AT) #
i "Drums"  $AT 16 "Kick" .7 "x.......x.x....."
i "Drums"  $AT 16 "Snare" .36 "........x......."
i "Drums"  $AT 16 "Hat" .22 $HAT_EIGHTHS
#

; White all round.
i "Chords"  0 16 "Pad" .4 "E3" $RISE_CHORDS
i "Chords"  0 16 "Deep" .45 "E1" "A5 F5 C5 G5"
i "Figure"  0 16 "Glint" .14 "A3" $RISE_CHORDS "1...5...8...5..."
i "Rise"    8  8 0 .2

$CLIMB(16'$RISE_CHORDS)
i "Melody" 16 16 "Flute" .5 $RISE
$CLIMB(32'$ASK_CHORDS)
$BEAT(32)
i "Melody" 32 16 "Lead" .4 $ASK
i "Rise"   44  4 0 .25

i "Piece"  48 1 2 .59
$CLIMB(48'$RISE_CHORDS)
$BEAT(48)
i "Melody" 48 16 "Lead" .42 $RISE
i "Melody" 48 16 "Flute" .25 $RISE
i "Crash"  48  4 0 .3
i "Rise"   60  4 0 .25

i "Piece"  64 1 4 .59
$CLIMB(64'$SOAR_CHORDS)
$BEAT(64)
i "Melody" 64 16 "Lead" .4 $SOAR
i "Melody" 64 16 "Brass" .2 $SOAR
$CLIMB(80'$HOME_CHORDS)
$BEAT(80)
i "Melody" 80 16 "Lead" .4 $HOME
i "Melody" 80 16 "Brass" .2 $HOME
i "Crash"  64  4 0 .3
i "Crash"  80  4 0 .25

; Above them it is still, and the next layer waits: down again to A minor, over the chord that both keys know.
i "Chords" 96  8 "Pad" .4 "E3" "Am F"
i "Chords" 96  8 "Deep" .45 "E1" "A5 F5"
i "Melody" 96  8 "Bell" .25 "E5 2 A5 2 | C6 4"
i "Piece" 104  1 0 .59
i "Chords" 104 8 "Pad" .4 "E3" "E E7"
i "Chords" 104 8 "Deep" .45 "E1" "E5 E5"
i "Melody" 104 8 "Bell" .25 "B5 2 Gs5 2 | E5 4"
e
</CsScore>
</CsoundSynthesizer>
