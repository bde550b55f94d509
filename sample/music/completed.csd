<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; All stages are won: a fanfare of it, in C major.
t 0 116
i "Piece" 0 1 0 .44
i "Sound" 0 15.4 "completed"
i "Melody" 0 12 "Brass" .42 "G4 .75 C5 .75 E5 .5 G5 2 | A5 1.5 F5 1.5 G5 .5 A5 .5 | G5 4"
i "Melody" 0 12 "Lead" .3 "E4 .75 G4 .75 C5 .5 E5 2 | F5 1.5 C5 1.5 D5 .5 F5 .5 | E5 4"
i "Chords" 0 12 "Pad" .36 "E3" "C F C"
i "Figure" 0 8 "Bass" .6 "E1" "C F" "1..1..1.1.1.1.1."
i "Melody" 8 4 "Bass" .6 "C2 4"
i "Drums"  0 8 "Kick" .7 "x..x..x.x...x..."
i "Drums"  0 8 "Snare" .4 "....x.......x.xx"
i "Drums"  8 1 "Kick" .8 "x..."
i "Crash"  0 4 0 .3
i "Crash"  8 4 0 .4
i "Melody" 8 4 "Bell" .24 "C5 .5 E5 .5 G5 .5 C6 2.5"
e
</CsScore>
</CsoundSynthesizer>
