<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; What is sung and played over the band of credits.csd.
t 0 116
i "Piece" 0 1 0 .51
i "Sound" 0 140 "credits-tune"

i "Melody"  0 16 "Flute" .5 $RISE
i "Melody" 16 16 "Lead" .42 $ASK
i "Melody" 32 16 "Lead" .4 $SOAR
i "Melody" 48 16 "Lead" .4 $PEAK
i "Melody" 48 16 "Brass" .2 $PEAK
i "Melody" 64 16 "Lead" .42 $RISE
i "Melody" 64 16 "Glint" .26 "A4 .75 C5 .75 E5 1 D5 .75 C5 .75 | A4 .75 C5 .75 F5 1 E5 .75 C5 .75 | G4 .75 C5 .75 E5 1 D5 .75 C5 .75 | B4 .75 D5 .75 G5 2.5"
i "Melody" 80 16 "Lead" .42 $ASK
i "Melody" 80 16 "Brass" .26 $CHANT
i "Melody" 80 16 "Glint" .26 $GALLOP
i "Melody" 96 16 "Lead" .42 $HOME
i "Melody" 96 16 "Brass" .2 $HOME
i "Melody" 112 20 "Flute" .5 "A4 1 C5 1 F5 2 | E5 1.5 D5 1.5 B4 1 | C5 4 | A4 4 | G4 4"
i "Melody" 128  4 "Bell" .25 "C5 1 G5 1 C6 2"
i "Melody" 128  4 "Guitar" .4 "C4 4"
e
</CsScore>
</CsoundSynthesizer>
