; The theme, in A minor. Every piece has it, or a part of it.
;
; Its first bars rise a fifth and fall back by steps; then the same from a tone lower.
#define RISE #"A4 1.5 E5 1.5 D5 .5 E5 .5 | C5 3 B4 .5 C5 .5 | G4 1.5 E5 1.5 D5 .5 C5 .5 | D5 4"#
; Asks, with the dominant at its end.
#define ASK  #"A4 1.5 E5 1.5 D5 .5 E5 .5 | F5 2 E5 1 C5 1 | D5 1.5 C5 .5 D5 2 | B4 4"#
; Answers, and comes home.
#define HOME #"A4 1.5 E5 1.5 D5 .5 E5 .5 | F5 2 E5 1 C5 1 | D5 1.5 B4 1.5 G4 1 | A4 4"#
; The middle: up through the chords to its highest note, and back to the beginning.
#define SOAR #"C5 1 F5 1 A5 2 | G5 2 F5 1 D5 1 | E5 1.5 G5 1.5 E5 1 | C5 3 B4 1"#
#define PEAK #"C5 1 F5 1 A5 2 | B5 2 A5 1 G5 1 | Gs5 4 | E5 3 - 1"#

#define RISE_CHORDS #"Am F C G"#
#define ASK_CHORDS  #"Am F G E"#
#define HOME_CHORDS #"Am F G Am"#
#define SOAR_CHORDS #"F G C Am"#
#define PEAK_CHORDS #"F G E E7"#

; Drums, a bar of sixteenths each.
#define KICK_STEADY #"x...x...x...x..."#
#define KICK_ROCK   #"x.....x.x......."#
#define SNARE       #"....x.......x..."#
#define HAT_OFF     #"..x...x...x...x."#
#define HAT_EIGHTHS #"x.o.x.o.x.o.x.o."#
#define HAT_FAST    #"xoooxoooxoooxooo"#
#define TOM_FILL    #"x.xxx.x.xx.xx.xx"#

; What the storm and the canyon make of it, over the same chords (those of ASK), so that all three sound together:
; a dark chant that sinks while the theme rises, and its rising steps in three, three and two.
#define CHANT  #"E4 3 D4 .5 C4 .5 | A3 3 B3 .5 A3 .5 | G3 4 | Gs3 3 B3 1"#
#define GALLOP #"A4 .75 C5 .75 E5 1 D5 .75 C5 .75 | A4 .75 C5 .75 F5 1 E5 .75 C5 .75 | B4 .75 D5 .75 G5 1 F5 .75 D5 .75 | Gs4 .75 B4 .75 E5 2.5"#
