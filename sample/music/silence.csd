<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; Nobody asks for this one.
i "Sound" 0 1 "silence"
e
</CsScore>
</CsoundSynthesizer>
