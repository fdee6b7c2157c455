/*
 * Holds what the people of the town say as fixed tables, and finds the right lines by id. One
 * table has a row for each house and its owner, one a row for each rider, and one the sheriff's
 * words about each boss. The three functions at the end search these tables from the front,
 * compare ids exactly and change nothing, so calls may come in any order. An owner or rider that
 * isn't found gives a null pointer, while a boss that isn't found still gives a line that can be
 * spoken.
 */
#include "sim/town/TownLines.h"

#include <algorithm>

#include "sim/content/Town.h"

namespace Dravo::Sim::Town {

// Rows are found by id, so their order doesn't matter to the lookup. Inside a row, toRider does
// have an order: its eight lines address the riders as Riders lists them, so index 4 speaks to
// Burt in every house, just as Riders[4] is "burt". The sheriff's row leaves out wayToSheriff and
// grown, which then keep their defaults; code that reads these two must cope with that. The
// directions are plain text and don't follow the map: the bank says two buildings up, past the
// gunsmith's, and the gunsmith says next building up. Move a house and these need rewriting.
constexpr std::array<OwnerWords, 8> Owners{{
    {.id = House::Saloon,
     .hello = "Sit anywhere, sugar. Every rider who ever lived through the trail has drunk at that bar. Pick who rides "
              "out, and come back alive to pay your tab.",
     .wayToSheriff = "The sheriff? Honey, look out my front door. The office straight across the street, the one with "
                     "the star on it. Go see Amos first, then come back thirsty.",
     .firstMeet = "New face. I like to know whose boots are on my floor. Wanda Pierce: the place is mine, the rules "
                  "are mine, and the first rule is you pay before you bleed.",
     .again = "Back already, stranger? Then it's the whiskey or the trouble. I sell one and throw out the other.",
     .grown = {"The carpenters are out of my hair at last. There's a faro table in the back now, and a lucky coin for "
               "a rider who buys the house a round.",
               "Rooms upstairs now, sugar, and men who pay for them with what they carry. I've a fine gun behind the "
               "bar with your name on it, for a price."},
     .toRider = {"Poncho, you still owe me for the window you went through in June. Ride out, earn it, come back.",
                 "Jim Swifthand. My girls count their fingers after you shake their hands, you know that?",
                 "Sadie, honey, the black suits you. I hope it never has to stop suiting you.",
                 "Doctor. The last man you stitched up in here paid me in chickens. Live ones.",
                 "Burt, use the door this time. I mean it. The door.",
                 "Sheriff Crane. Drinks are on the house when you are on duty. You are never on duty.",
                 "Mike, the last time you lit a cigar in here the piano lost three keys.",
                 "Chayton. You never drink, you never gamble, and you still tip. You are the strangest man I know."},
     .lost = {"You look like something my cat buried. First one's on me. The second one you pay for.",
              "Word came in before you did: they left you in the dirt out there. Sit. The dirt will still be there "
              "tomorrow."},
     .won = {"The whole trail, start to finish. I had two dollars against you. Best money I ever lost.",
             "They're singing about you at the back table. Badly. I'd take it as a compliment."},
     .quit = "Turned around halfway, did you? My third husband did that. He lived longest."},
    {.id = House::Gunsmith,
     .hello = "Kane. No sons, the sign came with the building. Bring me paper dollars and I'll file the action on the "
              "iron you ride out with.",
     .wayToSheriff = "Sheriff's office? Next building up the street, same side as me, across from the Lucky Dollar. I "
                     "don't open the case for a man Reed hasn't laid eyes on.",
     .firstMeet = "Don't know you. Ezra Kane. The sign says sons; there aren't any, the sign came with the building. "
                  "Lay what you carry on the counter, barrel toward the wall.",
     .again = "You again. Still got all your fingers. That's good business for both of us.",
     .grown =
         {"The new forge draws like a chimney ought to. I can load you hot now: more powder, same brass. Stand well "
          "back from yourself.",
          "The rack's finally up. Proper guns, not the ones I fix. Pay and take your pick. Well, I'll pick. You pay."},
     .toRider = {"That Peacemaker of yours has more notches than a cattle fence. I'll true the barrel for you.",
                 "Third trigger spring since Easter, Jim. Try aiming. It's easier on the parts.",
                 "Two triggers on that scattergun, Sadie. Some people pull them one at a time.",
                 "There's nothing wrong with your pistol, Doc. I clamped it in the vise and it hit everything.",
                 "I looked your hammer over, Burt. Heavy at one end, same as ever. No charge.",
                 "You bought a box of cartridges in March, Sheriff Crane, and half of it's left. How is a man to eat?",
                 "Outside, Mike. Point through the window at what you want and I'll carry it out to you.",
                 "A stick and a string, Chayton, and not one part I can mend. It keeps me awake."},
     .lost = {"I can fix the gun. I can't fix whatever made you stand where you stood.",
              "There's blood in the action. Yours, by the look of you. Clean it before it rusts."},
     .won = {"Five bounties and the barrel's still straight. I'll be putting that on the sign.",
             "Came back with the gun and all ten fingers. You have no idea how rare that is."},
     .quit = "You rode home with bullets left. I respect that. Bullets cost money."},
    {.id = House::Store,
     .hello = "Hollis Quill. My brother Barnaby runs stores up the trail, so mind your manners out there; word travels "
              "between Quills.",
     .wayToSheriff = "You want the sheriff? Head up the street one building and cross over. If you're looking at the "
                     "Lucky Dollar, turn around. I'll be open when you're done.",
     .firstMeet = "Haven't seen you before. Hollis Quill. My brother Barnaby runs the stores up the trail, so mind "
                  "your manners out there; word travels between Quills.",
     .again = "Stranger's back. Twice makes you a customer. Three times and I learn your name.",
     .grown = {"The powder shed's built, well away from the stove this time. Dynamite by the box now, friend.",
               "Got a back room now, for the things I don't put in the window. Curios. Charms. Ask, and bring money."},
     .toRider =
         {"Poncho. You are the reason I keep the cheap whiskey on the low shelf.",
          "Barnaby writes that you won his apron at cards, Jim, and sold it back to him. He thinks he got a bargain.",
          "Black thread, black ribbon, buckshot. I wrap it on Mondays now, Sadie, so you needn't ask.",
          "I stock that snake oil for door hinges, Doctor. What have you been doing with it?",
          "You finished the cracker barrel last week, Burt. I don't mean the crackers.",
          "Another notebook, Sheriff Crane? That's four since New Year. Am I in any of them?",
          "I sell matches, Mike. Not to you. But I sell them.",
          "Take this cowbell, Chayton. A present. I can't keep turning around and finding you there."},
     .lost = {"They sent your hat back. I was about to put it in the window.",
              "You died owing nobody in here. I noticed. I appreciate it."},
     .won = {"Barnaby wrote: says you cleaned out the whole trail. He sounded almost fond of you.",
             "The frontier's quiet. Terrible for the ammunition trade. Well done, all the same."},
     .quit = "Back early? I keep a shelf for people who change their minds. It's a long shelf."},
    {.id = House::Doctor,
     .hello = "Pratt. I trained in Philadelphia and I have regretted coming west every day since. Pay me in paper "
              "dollars and I'll build you a sturdier constitution.",
     .wayToSheriff = "Sheriff Reed? Down the street, the far side, facing the saloon. You're walking and you're not "
                     "bleeding, so I can wait. He'd rather not.",
     .firstMeet = "A new patient, or you soon will be. Josiah Pratt. I trained in Philadelphia and I have regretted "
                  "coming west every day since.",
     .again = "Still walking. Good. Keep that up and I can go home to Philadelphia.",
     .grown = {"My dispensary is finished. I can mix a proper tonic now. Tastes like a boot, works like a mule.",
               "The operating room is done, and the instruments came up from St. Louis. I can do real work on you "
               "before you ride. You'll thank me later, if at all."},
     .toRider =
         {"Hold still, Poncho. Your scars have scars.",
          "It took me ten minutes to reach the bullet in your arm, Jim. I kept finding aces.",
          "Your pulse is sixty, Sadie. It was sixty with a bullet in you. I'd sleep better if you were frightened.",
          "I saw a patient of yours, Holiday. Neat stitches. Next time, use thread.",
          "You've bent my last needle, Burt. I have sent for the kind they use on sails.",
          "It isn't the old bullet that aches, Sheriff Crane. It's nineteen years of saddle. Try a chair.",
          "How's the hearing, Mike? Mike? MIKE! Well, that answers that.",
          "Ash has licked that cut clean, Chayton. I served with surgeons who did worse."},
     .lost = {"I counted the holes while you were out. I stopped at six. It was becoming discouraging.",
              "You were dead on that table for the length of a hymn. Don't make a habit of it."},
     .won = {"The whole trail, and nothing I need to sew. I hardly know what to do with my hands.",
             "Remarkable. Medically, you should be at least two dead men."},
     .quit = "Turning back is the most sensible thing a patient of mine has done all year."},
    {.id = House::Bank,
     .hello = "Thaddeus Grey. This bank has never been robbed, and I intend to keep it that way. Leave a little of "
              "what you earn with me; it'll be there when you ride out again.",
     .wayToSheriff = "The sheriff's office is two buildings up, on this same side, past the gunsmith's. Do see him "
                     "first. The bank prefers to know its strangers.",
     .firstMeet = "I don't believe you have an account with us. Thaddeus Grey. This bank has never been robbed. I "
                  "mention it to everyone new.",
     .again = "Good day. You were in before. I counted the vault after you left. Nothing personal; I count it after "
              "everyone.",
     .grown = {"The new counting room is open. The bank is now prepared to write letters of credit, for a customer of "
               "standing. Or failing that, for you.",
               "The big vault is in. With that much iron behind me I can write a draft that will be honoured anywhere "
               "west of Kansas City."},
     .toRider =
         {"Mr. Poncho. Your account has three dollars in it and a button. I don't know how the button got in.",
          "Mr. Swifthand, the bank does not cut cards for the interest. I have explained this to my clerk, who lost.",
          "You opened your account in your husband's name, Mrs. Sadie. There is a rule against that. I seem to have "
          "mislaid it.",
          "Doctor Holiday, under assets you wrote: one bottle, full. I have had to correct it twice since you came in.",
          "You leaned on the safe, Mr. Burt. It took two mule teams to put it where it was.",
          "You stood at my counter for ten minutes on Friday, Sheriff Crane. Four gentlemen closed their accounts.",
          "The bank will gladly take your deposit, Mr. Mike. Kindly remove the fuse.",
          "Your dog growled at a customer of mine, Mr. Chayton. I looked into the man. What would the dog want by the "
          "week?"},
     .lost = {"We had begun to close your account. A formality. Do sit down, you're dripping.",
              "Your last ride was a poor investment. I say that with sympathy, and with figures."},
     .won = {"The railroad's stock fell eleven points on news of you. I was holding none. Splendid work.",
             "A rider who finishes the trail is what we call a good risk. I've never had to use the term before."},
     .quit = "Cut your losses, did you? You'd have made a decent banker."},
    {.id = House::Sheriff,
     .hello = "Amos Reed, sheriff of Dusty Hollow, such as it is. The board shows every bounty you have collected. Pay "
              "the county and I'll make the law go easier on you out there.",
     .firstMeet = "Amos Reed, sheriff of Dusty Hollow, such as it is. I like to put a name to a stranger before I put "
                  "it on a poster.",
     .again = "Back again. Good. The board's where you left it, and so are the men on it.",
     .toRider =
         {"Poncho, I have six wanted posters with your face on them and none of them are for anything you did. Ride "
          "careful.",
          "A man wants you arrested for cheating, Jim. I asked him how you did it. He couldn't say, so I couldn't "
          "write it down.",
          "No word yet on the men who killed Henry, Sadie. When there is, the judge will hear it second.",
          "A letter came about your license, Doc. I lit the stove with it. It was a cold morning.",
          "Last time I locked you up, Burt, you came out for breakfast and handed me the door. You did say sorry.",
          "Ease up a little, Crane. I've got them sleeping in shifts back there.",
          "The county likes to see who it's paying for, Mike. Last time you brought me a boot.",
          "One boot print, Chayton, and you said he limped, he drank and he missed his mother. I asked him. He cried."},
     .lost = {"Heard how it ended. Happens to better shots than you. Happens to worse ones just once.",
              "I had the poster half written. Yours. Glad to waste the paper."},
     .won = {"The whole trail. I've been sheriff twenty years and I never got to say that to anyone. Good work.",
             "Quiet week. I caught myself whistling. That's your doing."},
     .quit = "No shame in riding home. The men on that board will wait. They're not going anywhere honest."},
    {.id = House::Church,
     .hello = "Reverend Hale. I bury the riders who don't come back, and I keep count of what put them there. Give to "
              "the chapel and the Lord, or at least the chapel, will watch over you.",
     .wayToSheriff = "Seeking the sheriff, my child? Straight down the street from my door, halfway to the trail, "
                     "across from that saloon. Confess to him first. I keep longer hours.",
     .firstMeet = "A stranger, and upright. Most I meet here are only one of the two. Reverend Hale. I bury the ones "
                  "who don't come back, and I keep count of what put them there.",
     .again = "You came back on your own feet. I'll leave your row empty a while longer.",
     .grown = {"The new font is set, my child, and the well it draws from is blessed. Holy water for the road, if you "
               "will carry it.",
               "The bell tower stands. I may now offer the last rites before you ride, in the hope they are wasted."},
     .toRider =
         {"Poncho, you have been buried in that graveyard four times by my count. You keep climbing out.",
          "The plate went past you on Sunday, Jim, and came back heavier. I said a prayer for the man beside you.",
          "On Sundays I pray for Henry, Sadie. The other six days, for the men you're looking for.",
          "There's a dry corner in the yard, Doctor, well out of the wind. I thought of your cough.",
          "Stay alive, Burt. I have one gravedigger, and he has a bad back.",
          "You take your hat off to the men you put in my yard, Sheriff Crane. I won't tell Reed.",
          "We both preach fire, Mike. I only promise it.",
          "You cross my graveyard and never bend the grass, Chayton. I like to think they notice."},
     .lost = {"I had the words ready for you. Good ones. I'll keep them dry for next time.",
              "The row by the fence is still empty. You came close to filling it."},
     .won = {"You went through all of them and came home. I'd call it grace. Reed calls it bookkeeping.",
             "Five fewer wicked men, and I had to bury none of my own. I rang the bell for you."},
     .quit = "A man who turns back has something to come back to. Think on what it is."},
    {.id = House::Stable,
     .hello = "Lupe Ortega. I keep the horses and the horses keep you alive. Choose your mount and ride out; the trail "
              "starts at my gate.",
     .wayToSheriff = "Sheriff Reed? Up the street past the store, then across, facing the Lucky Dollar. Nobody takes a "
                     "horse out of here till he's had a look at them.",
     .firstMeet = "You're not from here; there's too much road on those boots. Lupe Ortega. I keep the horses, and the "
                  "horses keep you alive.",
     .again = "The horses remember you. They remember who brings sugar, too. That's not a hint. It is a hint.",
     .grown = {"New stalls, new horses. I have an Appaloosa back there that will carry more than you deserve.",
               "The long barn is finished. Come and see the Thoroughbred. Do not pet him. He knows what he is worth."},
     .toRider =
         {"Your horse has been eating my hay for a month, Poncho. She is in better shape than you.",
          "I bought your saddle back from the Lucky Dollar again, Jim. Next time, bet the hat.",
          "The horses go quiet when you walk in, Sadie. They do that for storms.",
          "Your horse has started coughing, Doctor. Nothing wrong with her. She thinks it's how people say hello.",
          "The horses saw you coming, Burt. Three of them are limping.",
          "The grey mare bites every lawman but you, Sheriff Crane. She tried it once. You looked at her.",
          "A man lit his pipe in the yard, Mike. It took me two days to find your horse.",
          "You get down and walk when your horse is tired, Chayton. She told the others. Now they all want it."},
     .lost = {"Your horse came home two hours before you did. She looked embarrassed.",
              "I keep your stall swept, even when they tell me not to bother."},
     .won = {"All the way there and all the way back on one set of shoes. Horse and rider both.",
             "She's eating like she knows she's famous. Maybe somebody told her."},
     .quit = "Short ride. The horse thanks you, even if nobody else does."},
}};
// An std::array with fewer rows than its size compiles, and the rows left out are filled with
// defaults at the end. Looking at the last row is therefore enough to notice a missing one: with
// seven owners written and the size still 8, Owners[7] would have an empty id and the build would
// stop here. A ninth row without a larger size is refused by the compiler itself. Only the last id
// is tested, so a row in the middle written without its id would pass. The test needs Owners to be
// constexpr.
static_assert(!Owners.back().id.empty(), "an owner has nothing to say");

// The order of these rows is the order of the lines in each owner's toRider, so a rider who is
// added, moved or removed here needs the same change in all eight houses. No compile-time check
// guards the size as it does for Owners: with too few rows the last ones would be left with
// default ids and no words. The ids aren't always the spoken names; Chayton's is "tracker". Some
// facts are told in both tables, such as Poncho's window at the saloon, Henry in Sadie's lines and
// Crane's nineteen years in the saddle, and should stay in agreement.
const std::array<RiderWords, 8> Riders{{
    {.id = "poncho",
     .meet = "We haven't met. They call me Poncho. It's the poncho.",
     .bar = {"Sit down, amigo. Or don't. Either way I ride the minute somebody points me at trouble.",
             "Wanda says I owe her for a window. I say the window was in my way.",
             "Out there it's dust, lead and bad men. In here it's dust, whiskey and worse men."},
     .lost = "You fell hard out there. I know. I've fallen on that same spot.",
     .won = "You finished it? All of it? Then you're buying, amigo."},
    {.id = "jim",
     .meet = "Don't believe I've had the pleasure. Jim. Fast hands, honest face. Keep an eye on both.",
     .bar = {"Cut the deck? No? Smart man. Then let's go win something that isn't a card game.",
             "I never cheat. I just remember every card, and every card remembers me.",
             "Luck is a lady, friend. Mine just happens to carry a derringer."},
     .lost = "Bad hand. It happens. The trick is not betting your liver on it.",
     .won = "I ran the odds on you three times. Every time you were dead. I like being wrong."},
    {.id = "sadie",
     .meet = "You're new. So was I, once. Sadie. Don't ask about the black.",
     .bar = {"I am not here for the whiskey. I am here because the men who killed Henry are still out there.",
             "People say black suits me. I'd rather it didn't.",
             "Henry taught me to shoot. He said I'd never need to. He was wrong about a lot of things."},
     .lost = "They put you down. You got up. That's the only part that counts.",
     .won = "So it can be done. Henry always said so. Thank you for proving it."},
    {.id = "doc",
     .meet = "A fresh pair of lungs. They call me Doc. I'd shake your hand, but you'd want to wash yours after.",
     .bar = {"I have a cough, a bottle and a medical license from a state that no longer recognises it. Shall we?",
             "Every man I patch up out there, I meet again in here. Usually on the floor.",
             "Diagnosis: lead poisoning. Prescription: return the favour."},
     .lost = "You have the pallor of a man who lost an argument with a shotgun.",
     .won = "Alive, victorious and upright. I'd toast you, but I started at noon."},
    {.id = "burt",
     .meet = "Burt. You're new. New folk get the strong chairs. I took the strong chairs.",
     .bar = {"Wanda says if I break one more chair I drink standing up. So. Are we going?",
             "I hit a man so hard last spring he's still apologising.", "Guns are fine. But a hammer never jams."},
     .lost = "Who did it? Point. I'll bring the hammer.",
     .won = "You beat everybody? EVERYBODY? Wanda! The good chairs!"},
    {.id = "crane",
     .meet = "Crane. I'm looking at you the way I look at everyone. Don't take it personal till I stand up.",
     .bar = {"The badge says I keep the peace. The peace is out there somewhere, under a great many outlaws.",
             "Reed keeps the jail. I keep it full.",
             "Twenty years a lawman. Nineteen of them in the saddle, one in the hospital."},
     .lost = "Lost one, did you. Write down what you did wrong. I have nineteen years of notebooks.",
     .won = "The whole board. I may have to find honest work."},
    {.id = "mike",
     .meet = "Mike. Don't smoke near me, friend. We've only just met.",
     .bar = {"Don't sit too close. Six sticks in my coat, and the fuses are a little short.",
             "Every problem in this territory has the same answer. It goes boom.",
             "I've still got all ten fingers. I count them every morning, just to be sure."},
     .lost = "Next time, more dynamite. I say that every time. I'm right every time.",
     .won = "And you did it without blowing up the town? Show-off."},
    {.id = "tracker",
     .meet = "I saw your tracks before I saw you. I am Chayton. You walk heavy on the left.",
     .bar = {"The trail is cold. It is not empty. I will read it for you.",
             "Ash smells the bandits a mile off. I smell them at two. We are a good pair.",
             "Your town is loud. The desert is louder, if you know how to listen."},
     .lost = "Your trail ended, and then it did not. I was glad to see the second part.",
     .won = "I read your tracks all the way to the end. You walked lighter coming home."},
}};

// Pairs the id of a boss with what the sheriff says about him. Both are of type Id, the text as
// well as the key, so the compiler won't notice if the two are swapped in a row: the search would
// then compare boss ids with whole sentences, find nothing and fall back on the general line. Rows
// are written without member names, which makes the order of these two members part of the table
// below. Id must remain a type that can be built at compile time, since that table is constexpr.
struct Bounty {
  Id boss, line;
};
// The size comes from the rows themselves, so a boss can be added without changing a count, and no
// empty row can arise. The rows stand in pairs, two bosses to a place, and go along the trail: the
// Muerto Desert is the first stop, and each of the four later stops has two places. Each text
// names its place and stop in plain words, so nothing here follows a change to the trail. If
// Diablo Canyon became the second stop, the lines of both boss_rustler and boss_bison would have
// to be rewritten by hand.
static constexpr Bounty Bounties[] = {
    {"boss_bandit",
     "Good. He keeps to the Muerto Desert, the first stop on the trail. He's all noise and cheap lead; the easiest "
     "money on my board. Cheap lead still kills, though."},
    {"boss_prophet",
     "The Prophet preaches in the Muerto Desert, first stop on the trail. He's not much of a shot. It's the fire he "
     "brings along you want to mind."},
    {"boss_marshal",
     "Thorne wears a badge in Perdition, New Mexico, second stop on the trail. He shoots straight and he's never once "
     "been sorry. Don't stand still for him."},
    {"boss_dentist",
     "Doc Hargrove keeps a table in Perdition, New Mexico, second stop on the trail. He cheats at cards and he cheats "
     "with a gun. Watch his hands, both of them."},
    {"boss_miner",
     "Silas Crowe holds the Lucky Strike Mine, second stop on the trail. It's dark down there and he knows every hole "
     "in it. You don't. That's the whole trouble."},
    {"boss_powder",
     "Mother Lode is down the Lucky Strike Mine, second stop on the trail. She buried four husbands and blew up two of "
     "them. Keep moving, and don't trust the kegs."},
    {"boss_bear",
     "Old Scratch dens in the Bitterroot Woods, third stop on the trail. He's no man, so don't expect manners. I've "
     "sent three riders after him. I have two of their hats."},
    {"boss_trapper",
     "Jeremiah Stone traps the Bitterroot Woods, third stop on the trail. By the time you see him you've already "
     "stepped in something. He's a hard one. Look at the ground."},
    {"boss_rustler",
     "Hollister hides his cattle in Diablo Canyon, third stop on the trail. He's got the high ground, the herd, and a "
     "hundred places to shoot you from. A hard ride."},
    {"boss_bison",
     "Thunderhoof walks Diablo Canyon, third stop on the trail. Two thousand pounds and it does not like you. Bullets "
     "make it angry. Keep a rock between the two of you."},
    {"boss_colonel",
     "The Colonel receives at Magnolia Hall, fourth stop on the trail. He still has his soldiers and he still thinks "
     "there's a war on. Dangerous man. Go well fed and well armed."},
    {"boss_lady",
     "Miss Eudora keeps house at Magnolia Hall, fourth stop on the trail. Finest manners in the territory, right up "
     "until she kills you. Don't accept the tea."},
    {"boss_madame",
     "Madame Lenoir rules Bayou Noir, fourth stop on the trail. Good riders go in there after her and the water keeps "
     "them. If you're not ready, pick another poster."},
    {"boss_gator",
     "Old Ironjaw lies up in Bayou Noir, fourth stop on the trail. Eighteen feet, most of it mouth. He's patient. "
     "Anything in that water that looks like a log isn't."},
    {"boss_baron",
     "Vandermeer owns the St. Louis Rail Yards, the last stop on the trail. He owns the judge too, and most of the "
     "guns between here and there. It's the worst ride I can offer you."},
    {"boss_chief",
     "Rourke runs the police at the St. Louis Rail Yards, the last stop on the trail. A whole department and not one "
     "honest man in it. Few get that far. Fewer ride home."},
    {"boss_general",
     "General Stroud sits in Fort Defiance, the last stop on the trail. Two hundred rifles and he has never lost. I'd "
     "tell you not to go, but you'd go anyway."},
    {"boss_sergeant",
     "Kowalski drills his men at Fort Defiance, the last stop on the trail. They call him Iron because lead goes flat "
     "on him. Make out a will; Reverend Hale has the paper."},
};

// Takes the id of a house, not the name of its owner: the rows are keyed with the House constants,
// so the words of Wanda Pierce are found under House::Saloon. The result points into the table
// itself. Nobody has to free it, it stays valid while the program runs, and two calls with the
// same id give the same address. For an id without a row the result is null, so a caller who can't
// be sure that the building has an owner must test it before reading a line.
const OwnerWords* WordsOfOwner(std::string_view building) {
  // Goes through the rows from the front and stops at the first match, so if two rows had the same
  // id, the later one would never be found. With eight rows a plain search is enough, and the
  // table needs no sorting. The lambda takes the building by reference, which is fine because it
  // is used only during this call. The result is an iterator, which the standard doesn't promise
  // to be a pointer; that is why the return below first compares it with end() and only then turns
  // it into an address with &*.
  const auto row = std::find_if(Owners.begin(), Owners.end(), [&](const auto& owner) { return owner.id == building; });
  return row == Owners.end() ? nullptr : &*row;
}
// Works as WordsOfOwner does, but with the id of a rider. The id must be written exactly as in the
// table, in small letters: "doc" finds a row, while "Doc" gives null, and so does "chayton",
// because his row is called "tracker". The pointer leads into the table, belongs to no caller and
// must not be deleted. It gives only what the rider himself says; what an owner says to him stands
// in the toRider lines of that owner's row, at the same position that the rider has in Riders.
const RiderWords* WordsOfRider(std::string_view hero) {
  // For "burt" the search passes poncho, jim, sadie and doc and stops at the fifth row, so row -
  // Riders.begin() would be 4, the index of his line in each toRider. The function hands out only
  // the pointer, not this index. For an unknown hero the search ends at Riders.end(), which is one
  // past the last row and must not be dereferenced; the test in the return turns it into null
  // before that can happen.
  const auto row = std::find_if(Riders.begin(), Riders.end(), [&](const auto& rider) { return rider.id == hero; });
  return row == Riders.end() ? nullptr : &*row;
}

// Unlike the two functions above, this one has no way to say that nothing was found: the caller
// gets a line in any case and can have it spoken without a test. A caller who must know whether a
// boss has words of his own can't learn it from the result, short of comparing the text. The id is
// the whole one, with its prefix, so "boss_bear" finds Old Scratch and "bear" gets the general
// line.
Id OnBounty(std::string_view boss) {
  // The reference avoids copying a pair at each step. The rows are tried in the order of the
  // table, which matters only if a boss is listed twice; then the first row counts. For
  // "boss_bear" six rows are passed, from boss_bandit to boss_powder, and the seventh matches. The
  // table is constexpr, so it is ready before any code runs, and a call made early in the
  // program's start finds it complete.
  for (const Bounty& bounty : Bounties) {
    // Compares the whole id, so one that is merely the beginning of another doesn't match.
    // Returning from inside the loop is what separates a boss with a row from one without: the
    // statement after the loop is reached only when every row has been tried.
    if (bounty.boss == boss) return bounty.line;
  }
  // Keeps a boss who has no row from leaving the sheriff silent. A new boss therefore works before
  // his line is written, but a misspelled id also ends up here without any error, so hearing this
  // sentence for a known boss means that his id and the table differ. It names no place or stop,
  // because none is known here, and it says "he", which won't suit every boss: Miss Eudora and
  // Mother Lode, for example, are spoken of as "she" in their own lines.
  return "He's out there on the trail somewhere. Mind yourself.";
}

}  // namespace Dravo::Sim::Town
