// The options that awards unlock.
#include "sample/screens/panels.h"
#include "sample/texts.h"

namespace sample {
namespace {

// The pane is given by its middle and its size, so it covers 250 to 1030 across and 136 to 576
// down. Both nodes lie 12 below its upper edge, at the same height, 90 in from its left side and
// 110 in from its right. If the pane moves or changes its size, the nodes don't follow by
// themselves, and have to be moved along with it. The dimmer comes last, as in the record map of
// the chart.
const Panels kPanels{
    {24, [] {
       // The type has to be written out here: a lambda without a declared return type can't deduce
       // one from a bare list in braces. The list is made anew by each call, and holds nothing
       // from outside, as the lambda captures nothing.
       return Animations{Node("n_text_lt", 340, 148), Node("n_text_rb", 920, 148), Pane(640, 356, 780, 440), Dimmer()};
     }}};

// Each entry has a key of the title and then the same text twice, first in English, then in
// German. What stands in braces, such as {OK} and {Y}, is the same in both languages and must not
// be translated. The \2 is an octal escape for a single character with the value 2. Such an escape
// takes up to three octal digits, so a text that starts with a digit from 0 to 7 right after it
// would lose that digit: "\23 credits" starts with the character 19, not with 2 and a 3. Splitting
// the literal after \2 avoids this.
const Texts kTexts{
    {title::kTextButtonsBonusOptions, {"{OK} Done    {Y} Defaults", "{OK} Fertig    {Y} Standard"}},
    {title::kTextWantsBonusDefaults, {"\2Reset all bonus options?", "\2Alle Bonusoptionen zurücksetzen?"}},
};

// Tables come in pairs, one pair for each option. The first has the option's name in its first row
// and then its choices; the second has a help text for each choice, but no row for the name. So
// help row i belongs to row i + 1 of the first table: for the credits, help row 0, "twice", goes
// with row 1, "3", as the first of three credits is the game itself. Rows have no key but their
// position, so a choice must be added, moved or removed in both tables alike. Only the help texts
// start with \2.
const TextRows kRows{
    {title::kTextCredits,
     {{"Credits", "Credits"}, {"3", "3"}, {"5", "5"}, {"7", "7"}, {"9", "9"}, {"Free play", "Freies Spiel"}}},
    {title::kTextCreditsHelp,
     {{"\2You may continue twice.", "\2Du kannst 2-mal weiterspielen."},
      {"\2You may continue 4 times.", "\2Du kannst 4-mal weiterspielen."},
      {"\2You may continue 6 times.", "\2Du kannst 6-mal weiterspielen."},
      {"\2You may continue 8 times.", "\2Du kannst 8-mal weiterspielen."},
      {"\2You may continue as often as you like.", "\2Du kannst weiterspielen, so oft du willst."}}},

    {title::kTextAircraft, {{"Aircraft", "Flugzeuge"}, {"3", "3"}, {"5", "5"}, {"9", "9"}, {"1", "1"}}},
    {title::kTextAircraftHelp,
     {{"\2With 3 aircraft for each credit.", "\2Mit 3 Flugzeugen für jeden Credit."},
      {"\2With 5 aircraft for each credit.", "\2Mit 5 Flugzeugen für jeden Credit."},
      {"\2With 9 aircraft for each credit.", "\2Mit 9 Flugzeugen für jeden Credit."},
      {"\2One hit too many, and it is over.", "\2Ein Treffer zu viel, und es ist vorbei."}}},

    {title::kTextMarker,
     {{"Sight", "Visier"}, {"Normal", "Normal"}, {"Large", "Groß"}, {"None", "Keins"}, {"Everywhere", "Überall"}}},
    {title::kTextMarkerHelp,
     {{"\2The sight finds targets that are near it.", "\2Das Visier findet Ziele in seiner Nähe."},
      {"\2The sight is always wide open.", "\2Das Visier ist immer weit offen."},
      {"\2Aim without any help.", "\2Ziele ganz ohne Hilfe."},
      {"\2Every target on the screen is marked.", "\2Jedes Ziel auf dem Bildschirm wird markiert."}}},

    {title::kTextMissileSupply,
     {{"Missiles", "Raketen"}, {"Normal", "Normal"}, {"Limited", "Begrenzt"}, {"Endless", "Endlos"}}},
    {title::kTextMissileSupplyHelp,
     {{"\2Missiles come back after a while.", "\2Raketen kommen nach einer Weile wieder."},
      {"\2Missiles don't come back.", "\2Raketen kommen nicht wieder."},
      {"\2Missiles never run out.", "\2Raketen gehen nie aus."}}},

    {title::kTextMissileFire,
     {{"Firing missiles", "Raketen abfeuern"}, {"By hand", "Von Hand"}, {"Automatic", "Automatisch"}}},
    {title::kTextMissileFireHelp,
     {{"\2You fire the missiles.", "\2Du feuerst die Raketen ab."},
      {"\2Missiles go at marked targets by themselves.", "\2Raketen fliegen von selbst auf markierte Ziele."}}},

    {title::kTextGunPower, {{"Gun", "Kanone"}, {"Normal", "Normal"}, {"Strong", "Stark"}, {"Weak", "Schwach"}}},
    {title::kTextGunPowerHelp,
     {{"\2The gun is as strong as usual.", "\2Die Kanone ist so stark wie sonst."},
      {"\2The gun is strong, and reaches far.", "\2Die Kanone ist stark und reicht weit."},
      {"\2The gun does little damage.", "\2Die Kanone richtet wenig aus."}}},

    {title::kTextGunFire, {{"Firing the gun", "Kanone abfeuern"}, {"By hand", "Von Hand"}, {"Always", "Immer"}}},
    {title::kTextGunFireHelp,
     {{"\2You fire the gun.", "\2Du feuerst die Kanone ab."},
      {"\2The gun never stops.", "\2Die Kanone hört nie auf."}}},

    {title::kTextSpecialModeGauge,
     {{"Special mode", "Spezialmodus"},
      {"Normal", "Normal"},
      {"Quick", "Schnell"},
      {"Slow", "Langsam"},
      {"Endless", "Endlos"}}},
    {title::kTextSpecialModeGaugeHelp,
     {{"\2Its gauge fills as usual.", "\2Seine Anzeige füllt sich wie sonst."},
      {"\2Its gauge fills quickly.", "\2Seine Anzeige füllt sich schnell."},
      {"\2Its gauge hardly fills.", "\2Seine Anzeige füllt sich kaum."},
      {"\2Its gauge is never used up.", "\2Seine Anzeige wird nie leer."}}},

    {title::kTextShield,
     {{"Shield", "Schild"},
      {"Normal", "Normal"},
      {"Strong", "Stark"},
      {"Weak", "Schwach"},
      {"Invulnerable", "Unverwundbar"}}},
    {title::kTextShieldHelp,
     {{"\2The shield takes a few hits.", "\2Der Schild hält einige Treffer aus."},
      {"\2The shield takes twice as many hits.", "\2Der Schild hält doppelt so viele Treffer aus."},
      {"\2The shield can barely take a hit.", "\2Der Schild hält fast nichts aus."},
      {"\2Hits do no damage.", "\2Treffer richten keinen Schaden an."}}},

    {title::kTextEnemies,
     {{"Enemies", "Gegner"},
      {"Normal", "Normal"},
      {"No guns", "Ohne Kanonen"},
      {"No mines", "Ohne Minen"},
      {"No missiles", "Ohne Raketen"},
      {"Peaceful", "Friedlich"}}},
    {title::kTextEnemiesHelp,
     {{"\2Enemies use all they have.", "\2Gegner nutzen alles, was sie haben."},
      {"\2Enemies don't fire their guns.", "\2Gegner feuern keine Kanonen ab."},
      {"\2Enemies have neither guns nor mines.", "\2Gegner haben weder Kanonen noch Minen."},
      {"\2Enemies have no guns, mines or missiles.", "\2Gegner haben keine Kanonen, Minen und Raketen."},
      {"\2Enemies don't fire at all.", "\2Gegner feuern überhaupt nicht."}}},

    {title::kTextView,
     {{"View", "Ansicht"},
      {"All", "Alles"},
      {"No trails", "Ohne Spuren"},
      {"No debris", "Ohne Trümmer"},
      {"Clear", "Klar"},
      {"No displays", "Ohne Anzeigen"}}},
    {title::kTextViewHelp,
     {{"\2You see all there is.", "\2Du siehst alles, was es gibt."},
      {"\2Without trails of smoke and fire.", "\2Ohne Spuren von Rauch und Feuer."},
      {"\2Nothing is left of what you hit.", "\2Von Getroffenem bleibt nichts übrig."},
      {"\2Without smoke, fire and debris.", "\2Ohne Rauch, Feuer und Trümmer."},
      {"\2Nothing but you and the sky.", "\2Nur du und der Himmel."}}},

    {title::kTextSpeed, {{"Speed", "Tempo"}, {"Normal", "Normal"}, {"Full speed", "Vollgas"}, {"Slow", "Langsam"}}},
    {title::kTextSpeedHelp,
     {{"\2You choose how fast to fly.", "\2Du bestimmst, wie schnell du fliegst."},
      {"\2You always fly as fast as you can.", "\2Du fliegst immer, so schnell es geht."},
      {"\2You always fly as slowly as you can.", "\2Du fliegst immer, so langsam es geht."}}},

    {title::kTextChains, {{"Chains", "Ketten"}, {"Normal", "Normal"}, {"Long", "Lang"}, {"Endless", "Endlos"}}},
    {title::kTextChainsHelp,
     {{"\2Chains of hits break soon.", "\2Ketten von Treffern reißen bald."},
      {"\2Chains of hits last longer.", "\2Ketten von Treffern halten länger."},
      {"\2Chains of hits never break in flight.", "\2Ketten von Treffern reißen im Flug nie."}}},

    {title::kTextLastStages, {{"Last stages", "Letzte Abschnitte"}, {"Hidden", "Verborgen"}, {"Open", "Offen"}}},
    {title::kTextLastStagesHelp,
     {{"\2The last stages have to be found.", "\2Die letzten Abschnitte musst du finden."},
      {"\2The last stages may always be played.", "\2Die letzten Abschnitte sind immer offen."}}},
};

}  // namespace
}  // namespace sample
