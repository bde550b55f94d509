<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; Who made it: the whole theme, from its beginning to its end. A minor, and C major at last.
t 0 116
i "Piece" 0 1 0 .51
i "Sound" 0 140 "credits"

#define BAND(AT'CHORDS) #
i "Chords" $AT 16 "Pad" .3 "E3" $CHORDS
i "Figure" $AT 16 "Bass" .55 "E1" $CHORDS "1.1.1.8.1.1.5.8."
i "Figure" $AT 16 "Guitar" .34 "E3" $CHORDS "1.5.8.0.8.5.8.5."
i "Drums"  $AT 16 "Kick" .7 $KICK_STEADY
i "Drums"  $AT 16 "Snare" .36 $SNARE
i "Drums"  $AT 16 "Hat" .25 $HAT_EIGHTHS
#

i "Chords"  0 16 "Pad" .36 "E3" $RISE_CHORDS
i "Figure"  0 16 "Guitar" .42 "E3" $RISE_CHORDS "1.5.8.0.8.5.8.5."
i "Melody"  0 16 "Flute" .5 $RISE
i "Rise"   12  4 0 .2
$BAND(16'$ASK_CHORDS)
i "Melody" 16 16 "Lead" .42 $ASK
$BAND(32'$SOAR_CHORDS)
i "Melody" 32 16 "Lead" .4 $SOAR
$BAND(48'$PEAK_CHORDS)
i "Melody" 48 16 "Lead" .4 $PEAK
i "Melody" 48 16 "Brass" .2 $PEAK
i "Drums"  60  4 "Tom" .45 $TOM_FILL
$BAND(64'$RISE_CHORDS)
i "Melody" 64 16 "Lead" .42 $RISE
i "Melody" 64 16 "Glint" .26 "A4 .75 C5 .75 E5 1 D5 .75 C5 .75 | A4 .75 C5 .75 F5 1 E5 .75 C5 .75 | G4 .75 C5 .75 E5 1 D5 .75 C5 .75 | B4 .75 D5 .75 G5 2.5"
$BAND(80'$ASK_CHORDS)
i "Melody" 80 16 "Lead" .42 $ASK
i "Melody" 80 16 "Brass" .26 $CHANT
i "Melody" 80 16 "Glint" .26 $GALLOP
$BAND(96'$HOME_CHORDS)
i "Melody" 96 16 "Lead" .42 $HOME
i "Melody" 96 16 "Brass" .2 $HOME
i "Crash"  16  4 0 .3
i "Crash"  32  4 0 .3
i "Crash"  64  4 0 .35
i "Crash"  96  4 0 .35

; Slower, and home by another way.
i "Chords" 112 20 "Pad" .42 "E3" "F G C F C"
i "Chords" 112 20 "Deep" .42 "E1" "F G C F C"
i "Figure" 112 16 "Guitar" .42 "E3" "F G C F" "1-5-8-9-0-9-8-5-"
i "Melody" 112 20 "Flute" .5 "A4 1 C5 1 F5 2 | E5 1.5 D5 1.5 B4 1 | C5 4 | A4 4 | G4 4"
i "Melody" 128  4 "Bell" .25 "C5 1 G5 1 C6 2"
i "Melody" 128  4 "Guitar" .4 "C4 4"
e
</CsScore>
</CsoundSynthesizer>
