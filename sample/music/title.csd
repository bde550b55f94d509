<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
t 0 104
i "Piece" 0 1 0 .57
i "Loop"  0 44 "title" 4

; A bass that waits, and the theme comes over it.
i "Chords" 0 16 "Pad" .35 "E3" $RISE_CHORDS
i "Figure" 0 16 "Bass" .5 "E1" $RISE_CHORDS "1.1.1.1.1.1.1.8."
i "Melody" 0 16 "Lead" .5 $RISE
i "Rise"  12  4 0 .2

i "Chords" 16 16 "Pad" .35 "E3" $HOME_CHORDS
i "Figure" 16 16 "Bass" .6 "E1" $HOME_CHORDS "1.1.1.8.1.1.5.8."
i "Figure" 16 16 "Glint" .14 "A4" $HOME_CHORDS "1.5.8.5.0.8.5.8."
i "Melody" 16 16 "Lead" .5 $HOME
i "Drums"  16 16 "Kick" .7 $KICK_STEADY
i "Drums"  16 16 "Snare" .4 $SNARE
i "Drums"  16 16 "Hat" .3 $HAT_OFF
i "Crash"  16  4 0 .3

; It comes to rest as it began, with a fifth, and begins again.
i "Chords" 32 4 "Brass" .3 "E3" "A5"
i "Melody" 32 4 "Bass" .6 "A1 4"
i "Melody" 32 4 "Bell" .3 "A5 1 E6 3"
i "Drums"  32 1 "Kick" .8 "x..."
i "Crash"  32 4 0 .4
e
</CsScore>
</CsoundSynthesizer>
