<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; Above the clouds, all that was heard on the way comes together: theme, chant and gallop at once. A minor.
t 0 128
i "Piece" 0   1 0 .52
i "Loop"  0 160 "fortress" 5

#define ENGINES(AT'CHORDS) #
i "Figure" $AT 16 "Bass" .6 "E1" $CHORDS "1.111.1.1.111.58"
i "Chords" $AT 16 "Pad" .26 "E3" $CHORDS
i "Drums"  $AT 16 "Kick" .75 $KICK_STEADY
i "Drums"  $AT 16 "Snare" .4 $SNARE
i "Drums"  $AT 16 "Hat" .22 $HAT_FAST
#

; It rises out of the clouds: the theme's first five notes, as a signal.
i "Chords"  0 16 "Deep" .5 "E1" "A5 F5 G5 E5"
i "Chords"  0 16 "Pad" .3 "E3" $ASK_CHORDS
i "Melody"  0 16 "Brass" .42 "A3 1.5 E4 1.5 D4 .5 E4 .5 | F4 4 | G3 1.5 D4 1.5 C4 .5 D4 .5 | E4 4"
i "Drums"   0 16 "Tom" .45 "x.....x...x.x..."
i "Rise"    8  8 0 .3

; The chant, then the gallop with it, then the theme over both.
$ENGINES(16'$ASK_CHORDS)
i "Melody" 16 16 "Brass" .4 $CHANT
$ENGINES(32'$ASK_CHORDS)
i "Melody" 32 16 "Brass" .34 $CHANT
i "Melody" 32 16 "Glint" .4 $GALLOP
$ENGINES(48'$ASK_CHORDS)
i "Melody" 48 16 "Brass" .3 $CHANT
i "Melody" 48 16 "Glint" .34 $GALLOP
i "Melody" 48 16 "Lead" .45 $ASK
i "Crash"  16  4 0 .3
i "Crash"  32  4 0 .3
i "Crash"  48  4 0 .35

$ENGINES(64'$SOAR_CHORDS)
i "Melody" 64 16 "Lead" .4 $SOAR
i "Melody" 64 16 "Brass" .24 $SOAR
$ENGINES(80'$PEAK_CHORDS)
i "Melody" 80 16 "Lead" .4 $PEAK
i "Melody" 80 16 "Brass" .24 $PEAK
i "Drums"  92  4 "Tom" .45 $TOM_FILL

; Inside: strings as over the islands, a long way off.
i "Figure" 96 16 "Guitar" .45 "E3" "Fmaj7 G Em Am" "1-5-8-0-9-8-5-3-"
i "Chords" 96 16 "Pad" .34 "E3" "Fmaj7 G Em Am"
i "Chords" 96 16 "Deep" .45 "E1" "F5 G5 E5 A5"
i "Melody" 96 16 "Bell" .22 "- 2 C6 1 A5 1 | - 2 B5 1 G5 1 | - 2 G5 1 E5 1 | A5 4"
i "Drums"  96 16 "Tom" .3 "x.....o........."
i "Rise"  104  8 0 .35

$ENGINES(112'$ASK_CHORDS)
i "Melody" 112 16 "Lead" .45 $ASK
i "Melody" 112 16 "Brass" .3 $CHANT
i "Melody" 112 16 "Glint" .34 $GALLOP
$ENGINES(128'$HOME_CHORDS)
i "Melody" 128 16 "Lead" .45 $HOME
i "Melody" 128 16 "Brass" .26 $HOME
i "Crash"  112  4 0 .35
i "Crash"  128  4 0 .3

$ENGINES(144'"Am G F E")
i "Melody" 144 16 "Brass" .36 "A3 4 | G3 4 | F3 4 | E3 3 Gs3 1"
i "Drums"  156  4 "Tom" .5 $TOM_FILL
e
</CsScore>
</CsoundSynthesizer>
