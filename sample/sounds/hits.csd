<CsoundSynthesizer>
<CsInstruments>
#include "effects.orc"
</CsInstruments>
<CsScore>
; --- Hits in a row: one chime, a step higher each time
i "Sound" 0 .55 "10"
i "Bell"  0 .55 .4 8.07
s
i "Sound" 0 .55 "20"
i "Bell"  0 .55 .4 8.09
s
i "Sound" 0 .55 "30"
i "Bell"  0 .55 .4 9.00
s
i "Sound" 0 .55 "40"
i "Bell"  0 .55 .4 9.02
s
i "Sound" 0 .55 "50"
i "Bell"  0 .55 .4 9.04
s
i "Sound" 0 .55 "60"
i "Bell"  0 .55 .4 9.07
s
i "Sound" 0   .7 "80"
i "Bell"  0   .55 .35 9.09
i "Bell"  .08 .6  .3 10.02
s
i "Sound" 0 .35 "end"
i "Tone"  0 .35 .4 520 330
i "Air"   0 .3  .12 1400 500 .6 .2

; --- The team
s
i "Sound" 0 .32 "one-more"
i "Note"  0 .18 .35 8.07
i "Note"  .06 .25 .35 9.00
s
i "Sound" 0   .65 "last-one"
i "Note"  0   .18 .3 8.07
i "Note"  .06 .5 .3 9.00
i "Bell"  .12 .5 .2 9.04
i "Bell"  .12 .5 .2 9.07
s
i "Sound" 0   .32 "one-lost"
i "Note"  0   .18 .35 9.00
i "Note"  .06 .25 .35 8.05
s
i "Sound" 0   .4 "first-lost"
i "Thud"  0   .2 .4 200 100
i "Note"  0   .18 .3 9.00
i "Note"  .08 .3 .3 8.05
s
i "Sound" 0   .65 "several-lost"
i "Note"  0   .18 .3 9.00
i "Note"  .08 .18 .3 8.09
i "Note"  .16 .18 .3 8.05
i "Note"  .24 .18 .3 8.02
i "Note"  .32 .3 .35 7.09
</CsScore>
</CsoundSynthesizer>
