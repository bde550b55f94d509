<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; Before the flight: a bass that waits, and now and then the beginning of the theme. A minor.
t 0 112
i "Piece" 0  1 0 .79
i "Loop"  0 64 "hangar" 4
i "Figure"  0 64 "Bass" .55 "E1" "Am Am F G Am Am F E Am Am F G Am Am F E" "1.1.1.1.1.1.1.8."
i "Chords"  0 64 "Pad" .24 "E3" "Am Am F G Am Am F E Am Am F G Am Am F E"
i "Drums"   0 64 "Hat" .24 $HAT_OFF
i "Drums"  16 48 "Kick" .6 $KICK_STEADY
i "Melody" 16 16 "Lead" .26 "A4 1.5 E5 2.5 | - 4 | - 2 C5 1 D5 1 | B4 4"
i "Figure" 32 32 "Glint" .16 "A3" "Am Am F G Am Am F E" "1.5.8.5.3.5.8.5."
i "Drums"  32 32 "Snare" .28 "............x..."
i "Melody" 48 16 "Lead" .26 "A4 1.5 E5 2.5 | - 4 | - 2 F5 1 C5 1 | B4 4"
e
</CsScore>
</CsoundSynthesizer>
