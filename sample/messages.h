// What is said over the radio, and in menus. Control leads the game, Heron and Swift fly with the player.
#pragma once

#include "title/engine/sound/sound.h"

namespace sample {

using title::Cue;

/// What is said takes the place of what matters less or as much, and isn't said at all while something more important
/// is. So each occasion has its own, and comments never cut each other off. The later of several that follow quickly
/// comes first in this list.
enum Importance : int8_t {
  // The numbers run from 1 here to 19 at kTask, so an entry put in between raises those behind it
  // and keeps the order. The chains go downwards, the longest first: while "Nice." (3) is heard,
  // neither "Good." (2) nor "Don't you ever miss?" (1) is said.
  kLongChain = 1,
  // At 2 it gives way to a first chain's comment (3) and replaces only its own kind or a long
  // chain's. Its one line is heard without a text, so nothing on the screen changes for it.
  kMediumChain,
  // The highest of the three chains, yet below kKill: a comment on a kill (4) takes the place of
  // "Nice." (3), while "Nice." is not said during the comment on a kill.
  kChain,
  // Lower than kMissile, since a kill may follow a missile quickly: while "Missile away." (5) is
  // spoken, "That was a good one." (4) is left out instead of cutting it short.
  kKill,
  // For missiles that are sent at an enemy, with four lines by Heron and four by Swift. Those that
  // come at the player have kIncoming (11), which takes the place of these (5).
  kMissile,
  // Above kKill and kMissile, so "That was the last of them." (6) may replace the comment on the
  // very kill that emptied the sky (4). New enemies (7) in turn replace it, as it is no longer
  // true then.
  kAllClear,
  // One rank for left, right and ahead. As equals replace each other, "On your right." takes the
  // place of "On your left." if it comes while that is spoken, and the newest place is the one
  // heard.
  kWhere,
  // Just below kHit: if a shot strikes during "Evade!" (8), "You are hit." (9) takes its place,
  // and a call to evade doesn't interrupt the news of a hit.
  kUnderFire,
  // Replaces places of enemies and calls to evade (7 and 8), but gives way to warnings of what is
  // still to come, such as "Incoming!" (11) or "Pull up!" (15), which the player can act on.
  kHit,
  // Progress in the middle of a task, such as "Two left." It stands far below kResult (17) and
  // kTask (19), so that it can't talk over the outcome, and below the warnings that follow here,
  // which are more urgent.
  kCheer,
  // Above a hit and a cheer, since there is only a moment to roll. Below the three pursuer ranks:
  // while "Look behind you!" (14) is spoken, "Missiles!" (11) is not said.
  kIncoming,
  // The last of three steps about a pursuer: the warning (14), his side (13), then what to do
  // (12). As the ranks fall, a hint that comes too early is left out and never covers the warning.
  kPursuerHint,
  // Between the warning and the hint. "Your right wing!" (13) can't interrupt "You are being
  // followed." (14), but it takes the place of a hint (12) that is still being spoken, as a side
  // is soon out of date.
  kPursuerPlace,
  // The first step, and the highest of the three: a new pursuer's warning (14) replaces the place
  // (13) or the hint (12) that was about the one before him. Hunters and rams share this rank.
  kPursuer,
  // Above everything about enemies: "Pull up!" (15) takes the place of "Look behind you!" (14).
  // The remark after touching the ground has the same rank, so it replaces the warning that came
  // before it.
  kGround,
  // Ends all talk of the fight, for the warnings up to kGround (15) no longer help an aircraft
  // that is lost. What belongs to a task, its result (17) or the story (18), still goes before it.
  kLoss,
  // How a task or a guest's visit ended. It is above kCheer, so "Courier down." (17) replaces "He
  // is nearly out of range!" (10), which is untrue by then.
  kResult,
  // Above kResult, so a reply such as "Clean work." (18) isn't swallowed by the result it answers
  // (17). It replaces a result that is still being spoken, though, and another story line too, so
  // the lines of a conversation need time between them.
  kStory,
  // At 19 only another task replaces it. An answer of rank kStory (18), such as "He is fast."
  // after the order to stop the courier, is lost if it comes before the order has been spoken.
  kTask,  ///< tells the player what to do
};

/// A line holds 42 letters, and there are two. The cue tells whose voice it is: U002008 is Heron's (2), U003005 Swift's
/// (3), U00C015 Control's (C). The title's own cues begin with M, S or U. With X a message is the small game's alone: a
/// player's own game says nothing there.
struct Message {
  // Cue is worked out at compile time, as the table is constexpr. The names have seven characters,
  // and the voice is the fourth: C in S07C016, 3 in S073016. Each row has a cue of its own, so it
  // can tell one message from another.
  int32_t cue;
  // Follows the occasion and not the voice: Control, Heron and Swift each have a line of rank
  // kHit. A new row for a known occasion takes the rank of its neighbors, or else it could cut
  // them off or be cut off by them.
  Importance importance;
  // The speaker's name counts towards the 42 letters: "Control: A transport will cross your path."
  // fills a line exactly. A \n parts the two lines. Count letters, not bytes, since an ä takes two
  // bytes in UTF-8. In German Control is Leitstelle, Heron is Reiher and Swift is Segler. Either
  // both texts are null or neither is.
  const char *english, *german;  ///< null: it is only heard
  // Four rows have it, in English. Two show buttons in braces, such as {a}, which can't be read
  // aloud as they stand; the other two, "Nice." and "Good.", have no text at all. The default lets
  // the remaining rows end after the German text.
  const char* spoken = nullptr;  ///< where the text doesn't say it: see there, and buttons, which have other names
};
// Grouped by scene, then by occasion, with lines that can stand in for each other side by side.
// Importance alone doesn't name an occasion: kPursuerHint has "Roll and brake. He can't." for a
// hunter and "Keep your speed up." for a ram, which are opposite advice, and kWhere has left,
// right and ahead. So whoever picks a line has to go by its cue. The length comes from the rows,
// so one can be added without changing a count. Being inline, the table exists once, however many
// sources include this header.
inline constexpr Message kMessages[] = {
    // Every game begins with these.
    {Cue("S00C000"), kTask, "Control: The islands are yours.\nGood luck.",
     "Leitstelle: Die Inseln gehören euch.\nViel Glück."},
    {Cue("S00C001"), kTask,
     "{lstick_left}, {lstick_right}, {lstick_up}, {lstick_down} steer. {a} fires.\n"
     "Aim: a ring locks on. {b} sends missiles.",
     "Steuern: {lstick_left}, {lstick_right}, {lstick_up}, {lstick_down}. Feuern: {a}.\n"
     "Ein Ring erfasst Ziele. Raketen: {b}.",
     "Fire at will. When a ring locks on, send missiles."},
    {Cue("S002000"), kTask,
     "{lstick_up} climbs. {right_trigger}: faster, {left_trigger}: brake.\nHold {left_shoulder} when SPECIAL is full.",
     "{lstick_up}: steigen. {right_trigger}: schneller. {left_trigger}: bremsen.\nIst SPECIAL voll: {left_shoulder} "
     "halten.",
     "Climb, speed up, or brake. When special is full, hold its button."},
    {Cue("S003000"), kStory, "Swift: Shoot whoever leads a flock.\nThe others go down with him.",
     "Segler: Triff den, der den Schwarm führt.\nDie anderen fallen mit ihm."},

    // The archipelago.
    {Cue("S07C001"), kStory, "Control: More of them behind the islands.\nStay low.",
     "Leitstelle: Hinter den Inseln sind mehr.\nBleibt unten."},
    {Cue("S072000"), kStory, "Heron: Low is where the trees are.", "Reiher: Unten sind die Bäume."},
    {Cue("S073000"), kStory, "Swift: They all come from one place.\nSomebody sends them.",
     "Segler: Sie kommen alle von einem Ort.\nJemand schickt sie."},

    // The storm.
    {Cue("S083000"), kStory, "Swift: I can't see my own wings in this.", "Segler: Ich sehe meine Flügel nicht mehr."},
    {Cue("U002031"), kStory, "Heron: Follow their lights, then.", "Reiher: Dann folg ihren Lichtern."},
    {Cue("S082000"), kStory, "Heron: That's no convoy.\nThat's an escort.",
     "Reiher: Das ist kein Konvoi.\nDas ist eine Eskorte."},
    {Cue("U002043"), kStory, "Heron: The rain stops ahead.", "Reiher: Da vorn hört der Regen auf."},
    {Cue("U003086"), kStory, "Swift: Light ahead. At last.", "Segler: Licht voraus. Endlich."},

    // The canyon.
    {Cue("S113000"), kStory, "Swift: You first.", "Segler: Nach dir."},
    {Cue("S093000"), kStory, "Swift: Walls left, walls right,\nand no way up.",
     "Segler: Wände links, Wände rechts,\nund oben ist zu."},
    {Cue("S09C000"), kStory, "Control: They have put guns on the walls.",
     "Leitstelle: An den Wänden\nhängen Geschütze."},
    {Cue("S092000"), kStory, "Heron: I mind the rocks more.", "Reiher: Mir sind die Felsen unheimlicher."},
    {Cue("U01C007"), kStory, "Control: Halfway through.", "Leitstelle: Die Hälfte ist geschafft."},
    {Cue("S092001"), kStory, "Heron: I can see the sky again.", "Reiher: Ich sehe wieder Himmel."},
    {Cue("S09C001"), kStory, "Control: Then look up.\nThere's something big up there.",
     "Leitstelle: Dann seht hinauf.\nDa ist etwas Großes."},

    // The islands by moonlight.
    {Cue("U002036"), kStory, "Heron: You can see every single wave.", "Reiher: Man sieht jede einzelne Welle."},
    {Cue("U002037"), kStory, "Heron: A quiet night. So far.", "Reiher: Eine ruhige Nacht. Bis jetzt."},
    {Cue("U003079"), kStory, "Swift: With this moon they see us, too.", "Segler: Bei dem Mond sehen sie uns auch."},
    {Cue("U003080"), kStory, "Swift: I should be asleep.", "Segler: Eigentlich schlafe ich jetzt."},
    {Cue("S123000"), kStory, "Swift: Searchlights. They are awake.", "Segler: Scheinwerfer. Sie sind wach."},
    {Cue("S10C000"), kStory, "Control: Go on. It will be light soon.", "Leitstelle: Weiter. Bald wird es hell."},

    // The fleet.
    {Cue("S152000"), kStory, "Heron: So many ships, and none is ours.", "Reiher: So viele Schiffe, keins von uns."},
    {Cue("S153000"), kStory, "Swift: Good. Nothing to look out for.", "Segler: Gut. Dann trifft es die Richtigen."},
    {Cue("S15C002"), kStory, "Control: Fly past them, then climb.", "Leitstelle: An ihnen vorbei, dann hoch."},

    // The gorge.
    {Cue("S033000"), kStory, "Swift: It's narrower than it looks.", "Segler: Sie ist enger, als sie aussieht."},
    {Cue("S03C001"), kStory, "Control: Nobody should see you in there.", "Leitstelle: Da drin sieht euch keiner."},
    {Cue("S033001"), kStory, "Swift: Somebody forgot to tell them.", "Segler: Das weiß nur noch keiner."},
    {Cue("U002041"), kStory, "Heron: Keep to the middle.", "Reiher: Bleib in der Mitte."},
    {Cue("U002042"), kStory, "Heron: Mind the bridges.", "Reiher: Pass auf die Brücken auf."},
    {Cue("U003084"), kStory, "Swift: Left. No, right!", "Segler: Links. Nein, rechts!"},
    {Cue("U003085"), kStory, "Swift: I miss the sea.", "Segler: Mir fehlt das Meer."},
    {Cue("S032000"), kStory, "Heron: What a morning.", "Reiher: Was für ein Morgen."},

    // The fortress.
    {Cue("S192000"), kStory, "Heron: It flies. All of it.", "Reiher: Das fliegt. Das ganze Ding."},
    {Cue("S192001"), kStory, "Heron: I stopped counting guns at forty.", "Reiher: Vierzig Geschütze. Und mehr."},
    {Cue("S192002"), kStory, "Heron: There's no land under this thing.", "Reiher: Darunter ist kein Land."},
    {Cue("S193000"), kStory, "Swift: So this is where they come from.", "Segler: Hier kommen sie also her."},

    // The courier, who flees from the archipelago.
    {Cue("S07C016"), kTask, "Control: That one is a courier.\nStop him before he is out of range.",
     "Leitstelle: Das ist ein Kurier.\nHaltet ihn auf, bevor er weg ist."},
    {Cue("S073016"), kStory, "Swift: He is fast.", "Segler: Der ist schnell."},
    {Cue("S07C017"), kResult, "Control: That was quick. Thank you.", "Leitstelle: Das ging schnell. Danke."},
    {Cue("S07C018"), kResult, "Control: Courier down.", "Leitstelle: Kurier abgeschossen."},
    {Cue("S07C019"), kResult, "Control: He got away.", "Leitstelle: Er ist entkommen."},
    {Cue("S073017"), kCheer, "Swift: He is nearly out of range!", "Segler: Er ist gleich außer Reichweite!"},
    {Cue("S072016"), kCheer, "Heron: You are falling behind.", "Reiher: Du fällst zurück."},

    // The ace, who comes back in the storm.
    {Cue("S07C020"), kTask, "Control: One of them has a pilot.", "Leitstelle: In einem sitzt ein Pilot."},
    {Cue("S073018"), kStory, "Swift: And what a pilot.", "Segler: Und was für einer."},
    {Cue("S072017"), kStory, "Heron: Stay behind him.", "Reiher: Bleib hinter ihm."},
    {Cue("S073019"), kCheer, "Swift: You have him. Fire!", "Segler: Du hast ihn. Feuer!"},
    {Cue("S083018"), kStory, "Swift: There he is again.\nHe's still burning.",
     "Segler: Da ist er wieder.\nEr brennt noch."},
    {Cue("S08C020"), kResult, "Control: He won't come back.", "Leitstelle: Der kommt nicht wieder."},
    {Cue("S08C021"), kResult, "Control: We'll meet him again.", "Leitstelle: Den sehen wir wieder."},

    // The convoy's drones are counted.
    {Cue("S08C016"), kTask, "Control: The convoy mustn't get through.\nTen of its drones will do.",
     "Leitstelle: Der Konvoi darf nicht durch.\nZehn seiner Drohnen genügen."},
    {Cue("S083016"), kStory, "Swift: I'll count.", "Segler: Ich zähle mit."},
    {Cue("S08C017"), kResult, "Control: There is nothing left of it.", "Leitstelle: Davon ist nichts übrig."},
    {Cue("S08C018"), kResult, "Control: The convoy is turning back.", "Leitstelle: Der Konvoi kehrt um."},
    {Cue("S08C019"), kResult, "Control: Too many got through.", "Leitstelle: Zu viele sind durchgekommen."},
    {Cue("S082016"), kCheer, "Heron: That's a start.", "Reiher: Das ist ein Anfang."},
    {Cue("S083017"), kCheer, "Swift: Not many to go.", "Segler: Es fehlen nicht mehr viele."},

    // The beams in the canyon.
    {Cue("S09C016"), kTask, "Control: There are beams ahead.\nDon't touch them.",
     "Leitstelle: Da vorn sind Strahlen.\nNicht berühren."},
    {Cue("S093016"), kStory, "Swift: Wasn't going to.", "Segler: Hatte ich nicht vor."},
    {Cue("S09C017"), kResult, "Control: Nobody knows that you are there.",
     "Leitstelle: Niemand weiß, dass du da bist."},
    {Cue("S09C018"), kResult, "Control: You are through.", "Leitstelle: Du bist durch."},
    {Cue("S09C019"), kResult, "Control: That was the alarm.", "Leitstelle: Das war der Alarm."},

    // Three escorts of the fortress.
    {Cue("S21C016"), kTask, "Control: Three escorts ahead.\nStop them before they reach it.",
     "Leitstelle: Drei Begleiter voraus.\nHaltet sie auf."},
    {Cue("S213016"), kStory, "Swift: One for each of us.", "Segler: Für jeden einen."},
    {Cue("S213017"), kCheer, "Swift: Two left.", "Segler: Noch zwei."},
    {Cue("S212016"), kCheer, "Heron: One left.", "Reiher: Noch einer."},
    {Cue("S21C019"), kCheer, "Control: Hurry!", "Leitstelle: Beeilt euch!"},
    {Cue("S213018"), kStory, "Swift: They drop their boosters and run!",
     "Segler: Sie werfen ihre Booster ab\nund fliehen!"},
    {Cue("S19C021"), kCheer, "Control: Ten seconds!", "Leitstelle: Zehn Sekunden!"},
    {Cue("S21C017"), kResult, "Control: All three. Well done.", "Leitstelle: Alle drei. Gute Arbeit."},
    {Cue("S21C018"), kResult, "Control: Too late. They are home.", "Leitstelle: Zu spät. Sie sind zu Hause."},

    // Transports above the clouds.
    {Cue("S19C016"), kTask, "Control: We have taken their transports.\nKeep the hunters off them.",
     "Leitstelle: Wir haben ihre Transporter.\nHaltet ihnen die Jäger vom Leib."},
    {Cue("S193016"), kStory, "Swift: Then we shoot the hunters.", "Segler: Dann schießen wir die Jäger ab."},
    {Cue("S192016"), kStory, "Heron: Be quick. They won't wait long.", "Reiher: Schnell. Sie warten nicht lange."},
    {Cue("S19C017"), kResult, "Control: Not one transport is missing.", "Leitstelle: Es fehlt kein Transporter."},
    {Cue("S193017"), kStory, "Swift: Clean work.", "Segler: Saubere Arbeit."},
    {Cue("S19C018"), kResult, "Control: The hunters are gone.", "Leitstelle: Die Jäger sind weg."},
    {Cue("S193018"), kStory, "Swift: It could have been worse.", "Segler: Es hätte schlimmer kommen können."},
    {Cue("S19C019"), kResult, "Control: Too many hunters are left.", "Leitstelle: Zu viele Jäger sind übrig."},
    {Cue("S192017"), kCheer, "Heron: Half of them.", "Reiher: Die Hälfte."},
    {Cue("S19C020"), kCheer, "Control: We are losing transports!", "Leitstelle: Wir verlieren Transporter!"},

    // Guests.
    {Cue("S07C032"), kTask, "Control: A transport will cross your path.\nIt's worth more than all the rest.",
     "Leitstelle: Gleich kommt ein Transporter.\nEr ist mehr wert als alle anderen."},
    {Cue("S073032"), kStory, "Swift: There it is!", "Segler: Da ist er!"},
    {Cue("S07C033"), kResult, "Control: It never even saw you.", "Leitstelle: Er hat dich nicht gesehen."},
    {Cue("S07C034"), kResult, "Control: The transport is down.", "Leitstelle: Transporter abgeschossen."},
    {Cue("S07C035"), kResult, "Control: It's gone. A pity.", "Leitstelle: Er ist weg. Schade."},
    {Cue("S08C032"), kTask, "Control: Somebody will overtake you.\nNobody has ever hit him.",
     "Leitstelle: Gleich überholt dich einer.\nDen hat noch niemand getroffen."},
    {Cue("S082032"), kStory, "Heron: Behind you. Now!", "Reiher: Hinter dir. Jetzt!"},
    {Cue("S08C033"), kResult, "Control: Did you even aim?", "Leitstelle: Hast du überhaupt gezielt?"},
    {Cue("S08C034"), kResult, "Control: Now somebody has.", "Leitstelle: Jetzt schon."},
    {Cue("S08C035"), kResult, "Control: Still nobody has.", "Leitstelle: Immer noch niemand."},

    // Where enemies appear.
    {Cue("U003064"), kWhere, "Swift: On your left.", "Segler: Links von dir."},
    {Cue("U002022"), kWhere, "Heron: Left, coming in.", "Reiher: Links, sie kommen."},
    {Cue("U003068"), kWhere, "Swift: More on the left.", "Segler: Noch mehr links."},
    {Cue("U002018"), kWhere, "Heron: On your right.", "Reiher: Rechts von dir."},
    {Cue("U003061"), kWhere, "Swift: Right, and fast.", "Segler: Rechts, und schnell."},
    {Cue("U002020"), kWhere, "Heron: Watch the right side.", "Reiher: Pass rechts auf."},
    {Cue("U003063"), kWhere, "Swift: More on the right.", "Segler: Noch mehr rechts."},
    {Cue("U002024"), kWhere, "Heron: Straight ahead.", "Reiher: Geradeaus."},
    {Cue("U003071"), kWhere, "Swift: Here they come.", "Segler: Da kommen sie."},
    {Cue("U012037"), kWhere, "Heron: Head on!", "Reiher: Von vorn!"},
    {Cue("U003073"), kWhere, "Swift: In front of you.", "Segler: Vor dir."},

    // What becomes of them.
    {Cue("U003047"), kKill, "Swift: That was a good one.", "Segler: Der war gut."},
    {Cue("U003048"), kKill, "Swift: Leave some for us.", "Segler: Lass uns welche übrig."},
    {Cue("U013013"), kAllClear, "Swift: All clear.", "Segler: Alles frei."},
    {Cue("U013014"), kAllClear, "Swift: That was the last of them.", "Segler: Das war der Letzte."},
    {Cue("U013015"), kAllClear, "Swift: Nothing left up here.", "Segler: Hier oben ist nichts mehr."},
    {Cue("U013016"), kAllClear, "Swift: Quiet. I don't like it.", "Segler: Ruhig. Gefällt mir nicht."},
    {Cue("U012013"), kChain, nullptr, nullptr, "Nice."},
    {Cue("U01C010"), kMediumChain, nullptr, nullptr, "Good."},
    {Cue("U013012"), kLongChain, "Swift: Don't you ever miss?", "Segler: Schießt du nie daneben?"},

    // Missiles.
    {Cue("U002014"), kMissile, "Heron: Missile away.", "Reiher: Rakete ist unterwegs."},
    {Cue("U002015"), kMissile, "Heron: It's following him.", "Reiher: Sie folgt ihm."},
    {Cue("U002016"), kMissile, "Heron: Good lock.", "Reiher: Gut erfasst."},
    {Cue("U002017"), kMissile, "Heron: No way out.", "Reiher: Kein Entkommen."},
    {Cue("U003052"), kMissile, "Swift: Run, little drone.", "Segler: Lauf, kleine Drohne."},
    {Cue("U003053"), kMissile, "Swift: That one is yours.", "Segler: Der gehört dir."},
    {Cue("U003054"), kMissile, "Swift: On its way.", "Segler: Unterwegs."},
    {Cue("U003055"), kMissile, "Swift: Missile, missile.", "Segler: Rakete, Rakete."},
    {Cue("U003056"), kIncoming, "Swift: Missiles!", "Segler: Raketen!"},
    {Cue("U003057"), kIncoming, "Swift: They're firing. Roll!", "Segler: Sie feuern. Rollen!"},
    {Cue("U003058"), kIncoming, "Swift: Incoming!", "Segler: Achtung, Rakete!"},

    // Who flies behind the player, and how to be rid of him.
    {Cue("U012107"), kPursuer, "Heron: One of them is behind you!", "Reiher: Einer ist hinter dir!"},
    {Cue("U013112"), kPursuer, "Swift: Look behind you!", "Segler: Sieh hinter dich!"},
    {Cue("U012098"), kPursuer, "Heron: A hunter, right on your tail.", "Reiher: Ein Jäger, dicht hinter dir."},
    {Cue("U013103"), kPursuer, "Swift: You are being followed.", "Segler: Du wirst verfolgt."},
    {Cue("U012099"), kPursuerPlace, "Heron: He is over to your right.", "Reiher: Er ist rechts von dir."},
    {Cue("U013104"), kPursuerPlace, "Swift: Your right wing!", "Segler: Dein rechter Flügel!"},
    {Cue("U012100"), kPursuerPlace, "Heron: He is over to your left.", "Reiher: Er ist links von dir."},
    {Cue("U013105"), kPursuerPlace, "Swift: Your left wing!", "Segler: Dein linker Flügel!"},
    {Cue("U003012"), kPursuerHint, "Swift: Roll and brake. He can't.", "Segler: Roll und brems. Er kann es nicht."},
    {Cue("U003023"), kPursuerHint, "Swift: Let him fly past you.", "Segler: Lass ihn vorbeifliegen."},
    {Cue("U003059"), kPursuerHint, "Swift: He is still there.", "Segler: Er ist immer noch da."},
    {Cue("U003022"), kPursuerHint, "Swift: Brake, in a roll!", "Segler: Brems, in einer Rolle!"},
    {Cue("U012109"), kPursuer, "Heron: A ram behind you. Don't brake!", "Reiher: Rammer hinter dir. Nicht bremsen!"},
    {Cue("U013114"), kPursuer, "Swift: That's a ram. Full thrust!", "Segler: Das ist ein Rammer. Voller Schub!"},
    {Cue("U003030"), kPursuerHint, "Swift: Keep your speed up.", "Segler: Bleib schnell."},
    {Cue("U003031"), kPursuerHint, "Swift: It can't fly for long.", "Segler: Er fliegt nicht lange."},
    {Cue("U003032"), kPursuerHint, "Swift: Don't let it touch you.", "Segler: Er darf dich nicht berühren."},
    {Cue("U003029"), kPursuerHint, "Swift: It must run dry soon.", "Segler: Er muss bald leer sein."},

    // What happens to the player.
    {Cue("U00C021"), kGround, "Control: Pull up!", "Leitstelle: Hochziehen!"},
    {Cue("U00C022"), kGround, "Control: You are too low.", "Leitstelle: Du bist zu tief."},
    {Cue("U00C023"), kGround, "Control: Mind the ground.", "Leitstelle: Vorsicht, Boden."},
    {Cue("U00C025"), kGround, "Control: That was the ground.", "Leitstelle: Das war der Boden."},
    {Cue("U00C029"), kUnderFire, "Control: Evade!", "Leitstelle: Ausweichen!"},
    {Cue("U012046"), kUnderFire, "Heron: Roll away!", "Reiher: Roll weg!"},
    {Cue("U00C015"), kHit, "Control: You are hit.", "Leitstelle: Du bist getroffen."},
    {Cue("U002008"), kHit, "Heron: You are losing pieces.", "Reiher: Du verlierst Teile."},
    {Cue("U003005"), kHit, "Swift: That looked bad.", "Segler: Das sah übel aus."},
    {Cue("U002006"), kLoss, "Heron: He is down. Another is coming up.", "Reiher: Abgestürzt. Der Nächste startet."},
    {Cue("U002007"), kLoss, "Heron: Take the next one.", "Reiher: Nimm die nächste Maschine."},
    {Cue("U002003"), kLoss, "Heron: No!", "Reiher: Nein!"},
    {Cue("U002004"), kLoss, "Heron: Get out of there!", "Reiher: Raus da!"},
    {Cue("U00C012"), kLoss, "Control: We have lost him.", "Leitstelle: Wir haben ihn verloren."},
    {Cue("U00C036"), kLoss, "Control: No answer.", "Leitstelle: Keine Antwort."},
};

/// Spoken by Control, without a text on the screen.
struct MenuLine {
  // Made as in Message, with C in the fourth place in each row, as Control speaks them all. These
  // have no importance, so the ranking above says nothing about which of them may interrupt which.
  int32_t cue;
  // The words to be spoken, not a caption. There is no German beside it, and it is set in each
  // row, unlike the texts of a Message, which may be null.
  const char* english;
};
// The choices 0, 1 and 2 are the rows 1, 2 and 3, behind the request to pick: choice 1 is "Tern."
// A row put before or between them moves the names away from their places, so new lines belong at
// the end.
inline constexpr MenuLine kMenuLines[] = {
    {Cue("U01C080"), "Pick your aircraft."},
    // The three aircraft, in the order of their choice.
    {Cue("U01C014"), "Swallow."},
    {Cue("U01C015"), "Tern."},
    {Cue("U01C016"), "Raven."},
    {Cue("U01C067"), "You are cleared for take-off."},
    {Cue("U01C081"), "Who was that?"},
};

}  // namespace sample
