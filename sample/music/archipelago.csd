<CsoundSynthesizer>
<CsInstruments>
#include "orchestra.orc"
</CsInstruments>
<CsScore>
#include "theme.sco"
; Islands in a low sun: light and wide. A minor; strings are plucked all the way.
t 0 116
i "Piece" 0   1 0 .55
i "Loop"  0 144 "archipelago" 5

; Four bars of those who accompany, from a beat on.
#define STRINGS(AT'CHORDS'FIGURE) #
i "Figure" $AT 16 "Guitar" .4 "E3" $CHORDS "$FIGURE"
i "Chords" $AT 16 "Pad" .3 "E3" $CHORDS
#
#define BAND(AT'CHORDS'BASS) #
i "Figure" $AT 16 "Bass" .55 "E1" $CHORDS "$BASS"
i "Drums"  $AT 16 "Snare" .35 $SNARE
i "Drums"  $AT 16 "Hat" .25 $HAT_EIGHTHS
#

; The islands come into sight.
$STRINGS(0'$RISE_CHORDS'1.5.8.0.8.5.8.5.)
i "Figure"  0 16 "Bass" .45 "E1" $RISE_CHORDS "1-----1-1-----8-"
i "Drums"   0 16 "Hat" .25 $HAT_OFF
i "Rise"   12  4 0 .15

; The theme asks.
$STRINGS(16'$RISE_CHORDS'1.5.8.0.8.5.8.5.)
$BAND(16'$RISE_CHORDS'1.1.1.1.1.1.5.8.)
i "Melody" 16 16 "Lead" .42 $RISE
$STRINGS(32'$ASK_CHORDS'1.5.8.0.8.5.8.5.)
$BAND(32'$ASK_CHORDS'1.1.1.1.1.1.5.8.)
i "Melody" 32 16 "Lead" .42 $ASK
i "Drums"  16 32 "Kick" .7 $KICK_ROCK
i "Crash"  16  4 0 .3

; Higher, over open water.
$STRINGS(48'$SOAR_CHORDS'1.5.8.5.0.8.5.8.)
$BAND(48'$SOAR_CHORDS'1.1.1.8.1.1.1.8.)
i "Melody" 48 16 "Flute" .5 $SOAR
i "Melody" 48 16 "Lead" .2 $SOAR
$STRINGS(64'$PEAK_CHORDS'1.5.8.5.0.8.5.8.)
$BAND(64'$PEAK_CHORDS'1.1.1.8.1.1.1.8.)
i "Melody" 64 16 "Flute" .5 $PEAK
i "Melody" 64 16 "Lead" .2 $PEAK
i "Drums"  48 32 "Kick" .7 $KICK_STEADY
i "Drums"  76  4 "Tom" .4 $TOM_FILL
i "Crash"  48  4 0 .3

; A bay without wind.
$STRINGS(80'"Fmaj7 G Em Am"'1-5-8-0-9-8-5-3-)
i "Chords" 80 16 "Deep" .4 "E1" "F5 G5 E5 A5"
i "Melody" 80 16 "Bell" .22 "- 2 C6 1 A5 1 | - 2 B5 1 G5 1 | - 2 G5 1 E5 1 | A5 4"
i "Rise"   92  4 0 .2

; All sing it, and it comes home; the last four bars are the first ones again.
$STRINGS(96'$RISE_CHORDS'1.5.8.0.8.5.8.5.)
$BAND(96'$RISE_CHORDS'1.1.1.8.1.1.5.8.)
i "Melody"  96 16 "Lead" .42 $RISE
i "Melody"  96 16 "Brass" .16 $RISE
$STRINGS(112'$HOME_CHORDS'1.5.8.0.8.5.8.5.)
$BAND(112'$HOME_CHORDS'1.1.1.8.1.1.5.8.)
i "Melody" 112 16 "Lead" .42 $HOME
i "Melody" 112 16 "Brass" .16 $HOME
i "Drums"   96 32 "Kick" .7 $KICK_STEADY
i "Crash"   96  4 0 .35
$STRINGS(128'"Am F G E"'1.5.8.0.8.5.8.5.)
i "Figure" 128 16 "Bass" .5 "E1" "Am F G E" "1-----1-1-----8-"
i "Crash"  128  4 0 .3
e
</CsScore>
</CsoundSynthesizer>
