<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; Who made it: the whole theme, from its beginning to its end. A minor, and C major at last.
; This is the band. Its tune is a stream of its own: credits-tune.csd.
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
i "Rise"   12  4 0 .2
$BAND(16'$ASK_CHORDS)
$BAND(32'$SOAR_CHORDS)
$BAND(48'$PEAK_CHORDS)
i "Drums"  60  4 "Tom" .45 $TOM_FILL
$BAND(64'$RISE_CHORDS)
$BAND(80'$ASK_CHORDS)
$BAND(96'$HOME_CHORDS)
i "Crash"  16  4 0 .3
i "Crash"  32  4 0 .3
i "Crash"  64  4 0 .35
i "Crash"  96  4 0 .35

; Slower, and home by another way.
i "Chords" 112 20 "Pad" .42 "E3" "F G C F C"
i "Chords" 112 20 "Deep" .42 "E1" "F G C F C"
i "Figure" 112 16 "Guitar" .42 "E3" "F G C F" "1-5-8-9-0-9-8-5-"
e
</CsScore>
</CsoundSynthesizer>
