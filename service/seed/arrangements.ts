/*
 * Turns a text table of arrangements into objects, once, while the module loads. Each line of the
 * table becomes one entry of the exported array, in the same order: the line is split into six
 * fields, the fields are trimmed, and the list of players is split again into instrument names.
 * Each of these names has to pass `isInstrument`, so a typo in a row shows up at load time instead
 * of when the piece is built. The piece, key and accompaniment are handed on in `notes` without a
 * check here.
 */
import type { Notes } from './music/buildPiece';
import { isInstrument } from './music/instruments';
import { throwError } from './music/pitch';

/**
 * `title` and `description` are texts for people, while `notes` says what to build. Several
 * arrangements can share a piece: "londonderry-air" has five rows, which differ in players and
 * key. So the piece doesn't identify an arrangement.
 */
type Arrangement = { title: string; notes: Notes; description: string };

/** Title | piece | players | key | accompaniment | description. An empty key or accompaniment keeps the piece's own. */
const rows = `
Scarborough Fair | scarborough-fair | voice, guitar | | | My favourite way to end a lesson: one sings, one plucks, then we swap.
Scarborough Fair for Flute and Harp | scarborough-fair | flute, harp | E dorian | | Made for a candlelit church with a long echo. Let the harp finish before you breathe.
Scarborough Fair (fingerstyle) | scarborough-fair | guitar | A dorian | | Melody on top, bass below, two fingers left over for feeling.
Scarborough Fair for String Quartet | scarborough-fair | violin, violin, viola, cello | G dorian | | The viola has the best notes. Don’t tell the others.
Londonderry Air | londonderry-air | violin, piano | D major | | For my grandfather, who whistled it while he shaved.
Danny Boy | londonderry-air | cello, piano | F major | | The cello was made for this. Slow bow, warm room.
Danny Boy for Trumpet | londonderry-air | trumpet | Bb major | | One trumpet in an empty hall. Chord names for whoever sits at the piano.
Londonderry Air for Saxophone Quartet | londonderry-air | soprano saxophone, alto saxophone, tenor saxophone, baritone saxophone | Eb major | | We play it as the last encore, lights down.
Danny Boy for Piano | londonderry-air | piano | C major | | The left hand rolls along in eighths so that the right hand can take its time.
Oh! Susanna | oh-susanna | accordion, guitar | | | Recorded on the porch. The banjo player was late.
Oh! Susanna for Brass Quintet | oh-susanna | trumpet, trumpet, french horn, trombone, tuba | Bb major | | Street-parade size. The tuba walks, everybody else skips.
Oh! Susanna for Recorder | oh-susanna | soprano recorder | F major | | Third week of recorder class. They asked for something fast.
Red River Valley | red-river-valley | voice, piano | F major | | Sing it as if the train were already in the station.
Red River Valley for Solo Guitar | red-river-valley | guitar | A major | | Easy chords, long melody notes. Good for a campfire.
Red River Valley for Cello | red-river-valley | cello | | | All in first position if you stay on the D string.
Red River Valley for Two Violins | red-river-valley | violin, violin | D major | | In thirds, like the two neighbours who taught it to me.
Home on the Range | home-on-the-range | voice, guitar | | | Where seldom is heard a wrong chord: there are only six.
Home on the Range for Accordion | home-on-the-range | accordion, contrabass | G major | | The waltz that gets my uncle up from his chair.
Home on the Range for Piano | home-on-the-range | piano | | | The chord in bar 12 is the one you’ll want to play twice.
The Irish Washerwoman | irish-washerwoman | violin, guitar | | | Session speed is 116. Kitchen speed is whatever keeps the plates on the table.
The Irish Washerwoman for Flute | irish-washerwoman | flute | D major | | Breathe where you can. There is no good place.
The Irish Washerwoman for Accordion and Bass | irish-washerwoman | accordion, contrabass | A major | | For dancing. Two repeats for the beginners, five for the rest.
The Irish Washerwoman, slow and easy | irish-washerwoman | piano | | easy | The notes of the jig over one long bass note a bar. Speed up when it feels boring.
Yankee Doodle | yankee-doodle | piccolo, percussion | D major | | Fife and drum, as on the old paintings.
Yankee Doodle for Marching Band | yankee-doodle | piccolo, clarinet, alto saxophone, trumpet, trombone, tuba, percussion | Bb major | | Left foot first. Written for our town’s summer parade.
Yankee Doodle for Beginners | yankee-doodle | piano | C major | easy | The left hand plays one note a bar. That leaves time to laugh at the words.
La Cucaracha | la-cucaracha | trumpet, trumpet, guitar | | | Two trumpets in thirds and a guitar that knows everybody in town.
La Cucaracha for Piano | la-cucaracha | piano | C major | | Wrist loose, pedal off.
La Cucaracha for Clarinet Duo | la-cucaracha | clarinet, clarinet | | | We use it to wake up the second row.
Joy to the World | joy-to-the-world | trumpet, trumpet, french horn, trombone, tuba | Bb major | | For the tower, at noon, with gloves on.
Joy to the World for Organ | joy-to-the-world | organ | | | Full organ for the last verse, if the windows hold.
Joy to the World for Trumpet and Organ | joy-to-the-world | trumpet, organ | C major | | The short version for people who want to get to the goose.
O Come, All Ye Faithful | o-come-all-ye-faithful | upper voices, lower voices | | | Four parts that a choir can read at sight on Christmas Eve.
O Come, All Ye Faithful for Strings | o-come-all-ye-faithful | violin, violin, viola, cello | | | We play this in the hospital lobby every year.
Adeste fideles for Horn | o-come-all-ye-faithful | french horn, piano | F major | | Comfortable range, long lines. Good after a long rest.
O Come, All Ye Faithful (easy piano) | o-come-all-ye-faithful | piano | C major | easy | So that the little one can accompany the whole family.
Deck the Halls | deck-the-halls | piano | | | The fa la las are marked. The rest is in your hands.
Deck the Halls for Recorders | deck-the-halls | soprano recorder, alto recorder, tenor recorder, bass recorder | C major | | Our consort’s opening number since 2009.
Deck the Halls for Harp | deck-the-halls | harp | | | Sounds much harder than it is.
We Wish You a Merry Christmas | we-wish-you-a-merry-christmas | clarinet, accordion | | | Door to door, then figgy pudding.
We Wish You a Merry Christmas for Violin | we-wish-you-a-merry-christmas | violin | D major | | First Christmas with a violin? Start here.
We Wish You a Merry Christmas for Sax Quartet | we-wish-you-a-merry-christmas | soprano saxophone, alto saxophone, tenor saxophone, baritone saxophone | F major | | The baritone does all the work. Buy them a drink.
O Tannenbaum | o-tannenbaum | voice, piano | | | With the chords my aunt always played, slightly too many of them.
O Christmas Tree for Cello and Piano | o-tannenbaum | cello, piano | G major | | For two cousins who see each other once a year.
O Tannenbaum (late night) | o-tannenbaum | piano | Eb major | | When the children are asleep and the candles are nearly down.
The First Noel | the-first-noel | flute, harp | | | Angels optional.
The First Noel for Choir | the-first-noel | upper voices, lower voices | | | Simple four-part setting. Altos, you may finally breathe in bar 8.
The First Noel for Violin and Viola | the-first-noel | violin, viola | | | A duet for the back of the church.
God Rest Ye Merry, Gentlemen | god-rest-ye-merry | clarinet, cello, piano | | | The clarinet tells the story, the cello nods.
God Rest Ye Merry, Gentlemen for Harpsichord | god-rest-ye-merry | harpsichord | D minor | | Cold fingers, bright strings.
God Rest Ye Merry (rock trio) | god-rest-ye-merry | synthesizer, bass, percussion | | rock | For the office party. Nobody expected it.
Away in a Manger | away-in-a-manger | flute, guitar | | | Our youngest sleeps through it every time. That’s the idea.
Away in a Manger for Two Clarinets | away-in-a-manger | clarinet, clarinet | Eb major | | Soft thirds for a quiet corner.
Away in a Manger (first Christmas at the piano) | away-in-a-manger | piano | C major | easy | Seven white keys and a lot of pride.
Hark! The Herald Angels Sing | hark-the-herald | organ | F major | | With the harmonies kept plain, so that the congregation wins.
Hark! The Herald Angels Sing for Brass | hark-the-herald | trumpet, trumpet, french horn, trombone, tuba | F major | | Loud, festive, and over before your lips notice.
Angels We Have Heard on High | angels-we-have-heard | violin, violin, viola, cello | | | One long Gloria on four bows.
Angels We Have Heard on High for Oboe | angels-we-have-heard | oboe, piano | | | A breathing exercise in disguise.
Mary Had a Little Lamb | mary-had-a-little-lamb | piano | C major | | Day one. You can do this.
Mary Had a Little Lamb for Recorder | mary-had-a-little-lamb | soprano recorder | | | B, A, G and a very proud face.
London Bridge | london-bridge | voice, piano | D major | | For the game with the two tall children in front.
London Bridge for Two Trumpets | london-bridge | trumpet, trumpet | Eb major | | Builds up, falls down, builds lungs.
Old MacDonald Had a Farm | old-macdonald | voice, guitar | F major | | Twelve verses. Know your animals.
Old MacDonald for Trombone and Tuba | old-macdonald | trombone, tuba | Bb major | | The cow and the bigger cow.
Row, Row, Row Your Boat | row-row-row-your-boat | piano | | | Merrily, four times.
Row, Row, Row Your Boat for Violin Trio | row-row-row-your-boat | violin, violin, cello | D major | | For siblings on a rainy Sunday.
Sur le pont d’Avignon | sur-le-pont-davignon | accordion | | | On y danse, and the baker next door sings along.
Sur le pont d’Avignon for Flute and Guitar | sur-le-pont-davignon | flute, guitar | A major | | A small bow to the left, a small bow to the right.
Spring from The Four Seasons | spring | violin, harpsichord | | | The famous beginning, with the echoes. Open a window first.
Spring (first theme) for Piano | spring | piano | C major | | In C, because spring should come to everybody.
Spring for Recorder Quartet | spring | soprano recorder, alto recorder, tenor recorder, bass recorder | F major | | Birds, played by birds.
Spring for Flute | spring | flute | D major | | Bright and quick; tongue the repeated notes lightly.
Jesu, Joy of Man’s Desiring | jesu-joy | oboe, organ | | | We played it while the guests were finding their seats. Nobody wanted to sit down.
Jesu, Joy of Man’s Desiring for Piano | jesu-joy | piano | | | The triplets are a river. Don’t count, float.
Jesu, Joy for Guitar | jesu-joy | guitar | A major | | It lies surprisingly well. Surprisingly, not easily.
Jesu, Joy for Violin and Harp | jesu-joy | violin, harp | F major | | For the walk to the front, at any speed the dress allows.
William Tell Overture: Gallop | william-tell-gallop | trumpet, piano | | | Hi-yo!
William Tell Gallop for Orchestra | william-tell-gallop | piccolo, flute, oboe, english horn, clarinet, bassoon, french horn, trumpet, trombone, tuba, timpani, percussion | D major | | For our school orchestra. The horns may shout.
William Tell Gallop for Accordion | william-tell-gallop | accordion, guitar | | | Fast fingers, faster audience.
Theme from the Surprise Symphony | surprise-symphony | violin, violin, viola, cello | | | Practise the loud chord with a straight face.
Surprise! for Beginners | surprise-symphony | piano | G major | easy | Quiet, quiet, quiet, and then scare the cat.
Morning Mood | morning-mood | flute, piano | | | My alarm clock for eleven years.
Morning Mood for Harp | morning-mood | harp | Eb major | | Each arpeggio a little more light.
Morning Mood for Oboe and Bassoon | morning-mood | oboe, bassoon | F major | | Two shepherds, one valley.
Bridal Chorus | bridal-chorus | organ | Bb major | | Walk slowly. The organist can wait.
Bridal Chorus for Brass Quintet | bridal-chorus | trumpet, trumpet, french horn, trombone, tuba | Bb major | | Outdoor weddings need brass.
Bridal Chorus for Violin and Guitar | bridal-chorus | violin, guitar | D major | | Fits under one umbrella.
Humoresque | humoresque | violin, piano | | | The bounce is in the wrist, the smile in the rest.
Humoresque for Clarinet | humoresque | clarinet, piano | F major | | On the train, Dvořák wrote down engine numbers. Listen closely.
Humoresque for Accordion | humoresque | accordion | | | My teacher said to play it like a man with one heavy boot.
Old Hundredth | old-hundredth | upper voices, lower voices | | | Four lines, four parts, four hundred and seventy years.
Old Hundredth for Brass Quartet | old-hundredth | trumpet, trumpet, trombone, tuba | Bb major | | Broad and steady, as if carved.
Battle Hymn of the Republic | battle-hymn | upper voices, lower voices | Bb major | | Start softly. You’ll know when to stop doing that.
Battle Hymn for Marching Band | battle-hymn | piccolo, clarinet, alto saxophone, trumpet, trombone, tuba, percussion | Bb major | | Holds up well in the rain.
Aura Lee | aura-lee | voice, guitar | F major | | You know it under another name. So did my first love.
Aura Lee for Viola and Piano | aura-lee | viola, piano | D major | | For once the viola gets the tune.
Aura Lee (slow dance) | aura-lee | tenor saxophone, piano | Ab major | | School gym, 1961, paper lanterns.
Aura Lee for Barbershop | aura-lee | upper voices, lower voices | F major | | Hats on, hearts out.
My Bonnie Lies over the Ocean | my-bonnie | accordion, guitar | | | Stand up at every B. Sit down at the next one.
My Bonnie for Bassoon | my-bonnie | bassoon, piano | F major | | Low tide version.
My Bonnie for Three | my-bonnie | violin, clarinet, contrabass | D major | | For the three of us who missed the ferry.
Clementine | clementine | voice, guitar | | | Oh my darling. Two chords and a tragedy.
Clementine for Trombone | clementine | trombone, piano | Bb major | | A trombone can’t help being sorry.
Clementine for Harmonica Lovers (piano) | clementine | piano | C major | | No harmonica here, but the left hand breathes in and out like one.
Ode to Joy in D for Violin and Piano | ode-to-joy-theme | violin, piano | | | All men become brothers, or at least page turners.
Ode to Joy for Choir | ode-to-joy-theme | upper voices, lower voices | | | On any vowel you like. “Noo” is warmest.
Ode to Joy (first lessons) | ode-to-joy-theme | piano | C major | easy | Five fingers, five notes, Beethoven.
Ode to Joy for Brass Quintet | ode-to-joy-theme | trumpet, trumpet, french horn, trombone, tuba | Bb major | | New Year’s Eve, town square, five past twelve.
Ode to Joy for Two Cellos | ode-to-joy-theme | cello, cello | | | Sit close; it is friendlier in low registers.
Ode to Joy for Synthesizer | ode-to-joy-theme | synthesizer, bass, percussion | | rock | What he would have done with a socket in the wall.
When the Saints Go Marching In for Trumpet and Piano | saints-tune | trumpet, piano | Bb major | | Play it straight once, then do as you please.
When the Saints for Sax Quartet | saints-tune | soprano saxophone, alto saxophone, tenor saxophone, baritone saxophone | Bb major | | Four friends and one umbrella in New Orleans.
When the Saints for Clarinet and Bass | saints-tune | clarinet, contrabass | F major | | All you need for a parade of two.
When the Saints (easy piano) | saints-tune | piano | C major | easy | Five finger position, then one brave stretch.
When the Saints for Marching Band | saints-tune | piccolo, clarinet, alto saxophone, trumpet, trombone, tuba, percussion | Bb major | | Everybody in that number.
Twinkle, Twinkle for Cello | twinkle-theme | cello | D major | | First star on four strings.
Twinkle, Twinkle for Piano | twinkle-theme | piano | | | For the concert with the very small chairs.
Twinkle, Twinkle for Two Violins | twinkle-theme | violin, violin | A major | | Teacher takes the lower part. Usually.
Twinkle, Twinkle for Flute and Piano | twinkle-theme | flute, piano | F major | song | With an accompaniment that keeps grown-ups awake.
Mountain King (power trio) | mountain-king-theme | synthesizer, bass, percussion | | rock | Start creeping, end running. We broke a string at 1:10.
In the Hall of the Mountain King for Bassoon and Piano | mountain-king-theme | bassoon, piano | | march | A troll needs a low voice.
Mountain King for Trombone and Drums | mountain-king-theme | trombone, percussion | G minor | rock | Two players, one cave.
Greensleeves for Harp | greensleeves | harp | E minor | | Learned it by candlelight during a power cut. Still play it that way.
Greensleeves for Piano | greensleeves | piano | | | The left hand sways, the right hand remembers.
Greensleeves for Violin and Cello | greensleeves | violin, cello | D minor | | A king may have written it. A cellist saved it.
Greensleeves for Recorder Quartet | greensleeves | soprano recorder, alto recorder, tenor recorder, bass recorder | D minor | | As it may have sounded through a castle door.
Greensleeves for Solo Guitar | greensleeves | guitar | E minor | | Campfire, late, embers.
Greensleeves for English Horn | greensleeves | english horn, piano | G minor | | The instrument that sounds like missing somebody.
Amazing Grace for Violin | amazing-grace | violin | G major | | No vibrato in the first verse.
Amazing Grace for Choir | amazing-grace | upper voices, lower voices | | hymn | We sang it on the stairs, and the stairs sang back.
Amazing Grace for Organ | amazing-grace | organ | G major | hymn | Quiet stops, closed box, open heart.
Amazing Grace for Trumpet and Guitar | amazing-grace | trumpet, guitar | Bb major | song | For a friend’s memorial by the sea.
Auld Lang Syne for Piano | auld-lang-syne | piano | F major | | Have this on the stand at 23:55.
Auld Lang Syne for Saxophone and Piano | auld-lang-syne | alto saxophone, piano | Eb major | | One slow dance before the fireworks.
Auld Lang Syne for Brass Quintet | auld-lang-syne | trumpet, trumpet, french horn, trombone, tuba | Bb major | hymn | Cold mouthpieces, warm hands.
Brahms’s Lullaby for Flute and Harp | brahms-lullaby | flute, harp | | | Tested on three babies and one grandfather.
Lullaby for Cello and Piano | brahms-lullaby | cello, piano | G major | | Softer. No, softer.
Lullaby in C (easy) | brahms-lullaby | piano | C major | easy | So that the big sister can play it for the little one.
Can-Can for Piano | can-can | piano | C major | | Skirts up, tempo steady.
Can-Can for Accordion and Bass | can-can | accordion, contrabass | G major | | Guaranteed to end with somebody on the floor.
Can-Can for Woodwind Trio | can-can | flute, clarinet, bassoon | | | Three respectable people losing control.
Drunken Sailor for Accordion | drunken-sailor | accordion, guitar | E dorian | | Early in the morning, or late, depending.
Drunken Sailor for Cello Duo | drunken-sailor | cello, cello | | | Roll with the ship.
Drunken Sailor (pub version) | drunken-sailor | violin, guitar, percussion | A dorian | rock | What shall we do? This.
Silent Night for Choir | silent-night | upper voices, lower voices | Bb major | hymn | Lights off for the last verse.
Silent Night for Piano | silent-night | piano | C major | | The one everybody waits for.
Silent Night for Strings | silent-night | violin, violin, viola, cello | | hymn | With mutes, if you brought them.
Silent Night for Two Flutes and Guitar | silent-night | flute, flute, guitar | | | Snow outside, tea inside.
Jingle Bells for Marching Band | jingle-bells | piccolo, clarinet, alto saxophone, trumpet, trombone, tuba, percussion | Bb major | | The horse is played by the drums.
Jingle Bells for Violin and Piano | jingle-bells | violin, piano | | | A sleigh with two seats.
Good King Wenceslas for Recorders | good-king-wenceslas | soprano recorder, alto recorder, tenor recorder, bass recorder | F major | | Deep and crisp and even.
Good King Wenceslas for Organ | good-king-wenceslas | organ | | | The page’s steps are in the pedal line.
Abide with Me for Brass Quartet | abide-with-me | trumpet, trumpet, trombone, tuba | | | Before the cup final, and on quiet evenings.
Abide with Me for Strings | abide-with-me | violin, violin, viola, cello | D major | | One bow for each line.
Jasmine Flower for Violin and Piano | jasmine-flower | violin, piano | D major | | My grandmother hummed it over the dumplings.
Jasmine Flower for Harp | jasmine-flower | harp | F major | | Five notes, one garden.
Jupiter Hymn for Cello and Piano | jupiter-hymn | cello, piano | | | The tune that makes an orchestra stop checking its phones.
Theme from Jupiter for Organ | jupiter-hymn | organ | Eb major | hymn | Save the trumpet stop for bar 18.
Theme from Jupiter for Horn | jupiter-hymn | french horn, piano | Eb major | | Nobility in 25 bars.
Korobeiniki for Accordion | korobeiniki | accordion, contrabass | D minor | | Yes, that one. The blocks fall faster every time.
Korobeiniki for Piano | korobeiniki | piano | | | Clear four lines at once for a bonus.
Korobeiniki (8-bit) | korobeiniki | synthesizer, bass, percussion | E minor | rock | Square waves and sore thumbs.
Sakura for Flute and Harp | sakura | flute, harp | | | A week of blossoms in fourteen bars.
Sakura for Viola | sakura | viola | D minor | | Let the last note fall by itself.
Lightly Row for Piano | lightly-row | piano | C major | | After a week you’ll play it with your eyes closed.
Lightly Row for Two Violins | lightly-row | violin, violin | A major | | One bow up, one bow down.
The Swallowtail Jig for Flute and Guitar | swallowtail-jig | flute, guitar | | | From the Thursday session at the corner pub.
The Kesh Jig for Accordion | kesh-jig | accordion | | | First set every Thursday, before the soup is gone.
Drowsy Maggie for Violin and Guitar | drowsy-maggie | violin, guitar | | | She isn’t drowsy at all.
Minuet in G for Violin and Cello | minuet-in-g | violin, cello | | waltz | Borrowed from the piano and returned in good condition.
Minuet in G for Guitar | minuet-in-g | guitar | | | Every piano teacher’s favourite, now without the piano.
Theme from Swan Lake for Cello and Piano | swan-lake-theme | cello, piano | A minor | | Feathers everywhere.
Canon for Three Clarinets and Bassoon | canon-in-d | clarinet, clarinet, clarinet, bassoon | Eb major | | The bassoon plays eight notes, nine times over, and is the hero.
Canon for Three Flutes and Bassoon | canon-in-d | flute, flute, flute, bassoon | F major | | Same chase, lighter shoes.
Prelude in C for Harp | prelude-in-c | harp | | | It was always a harp piece. Bach just didn’t own one.
Prelude in C for Harpsichord | prelude-in-c | harpsichord | | | As close as I can get to his living room.
Turkish March for Accordion | turkish-march | accordion | | | It started as a dare.
Minuet in G for Harpsichord | minuet-in-g | harpsichord | | written | From Anna Magdalena’s book, on an instrument she would know.
The Entertainer for Two Left Feet | the-entertainer | harpsichord | G major | | Ragtime, powdered wig and all.
Cello Suite Prelude for Viola | cello-suite-prelude | viola | G major | | An octave up, and it still finds the floor.
Cello Suite Prelude for Bassoon | cello-suite-prelude | bassoon | F major | | Where to breathe? I wrote to Leipzig and had no answer.
Largo for English Horn and Piano | largo-new-world | english horn, piano | Db major | | Home, in the colour that Dvořák chose.
Largo for Cello and Organ | largo-new-world | cello, organ | D major | | For the end of a long day.
Swan Lake for Violin and Harp | swan-lake-theme | violin, harp | | | Curtain up, blue light.
Für Elise for Harp | fur-elise | harp | | | For Elise, who moved away and took the piano.
Es ist ein Ros entsprungen for Strings | es-ist-ein-ros | violin, violin, viola, cello | D major | | Four bows breathing together.
Ode to Joy for Sax Quartet | ode-to-joy | soprano saxophone, alto saxophone, tenor saxophone, baritone saxophone | Eb major | | One enters, then two, then you can’t stop smiling.
Frère Jacques for Four Clarinets | frere-jacques | clarinet, clarinet, clarinet, clarinet | Eb major | | The bells don’t match. That’s their charm.
Blue Danube for Accordion | blue-danube | accordion | C major | | New Year’s morning, slippers, coffee.
`;

/**
 * Returns a known name unchanged, and otherwise reports the name that failed, so that the row is
 * easy to find. The comparison gets the name as it's written in the table, in lower case and with
 * its spaces, such as "french horn". An empty players field isn't an empty list: splitting ""
 * gives one empty name, which is checked here like the others. This constant must stay above
 * `arrangements`, whose `map` calls it while the module loads; below it, the call would fail
 * because the constant isn't initialized yet.
 */
const instrumentNamed = (name: string) => (isInstrument(name) ? name : throwError(`Unknown instrument: ${name}`));

/**
 * The table's text starts and ends with a line break, next to the backticks. Without the first
 * `trim`, these would give two more rows with empty fields. It doesn't remove blank lines between
 * rows, so the table can't have any. A row can't be wrapped either, as each line break starts a
 * new entry. Line breaks in a template literal are "\n" however the source file is saved, so
 * splitting by "\n" is enough. A backtick, a backslash or "${" in a row would have to be escaped.
 * As the order of rows is kept, a row inserted in the middle shifts the index of those after it.
 */
export const arrangements = rows
  .trim()
  .split('\n')
  .map((row): Arrangement => {
    // Fields are found by position alone, so an empty key or accompaniment still needs its
    // separators. "Danny Boy | londonderry-air | cello, piano | F major | | The cello was made for
    // this. Slow bow, warm room." has six fields, the fifth of which is a space that is trimmed to
    // "". Without that separator, the description would end up in `feel`. The defaults apply if a
    // row has fewer than six fields, and text after a sixth "|" would be dropped, so a description
    // can't contain that character. Commas are fine there, because only the players are split by
    // them.
    const [title = '', piece = '', players = '', key = '', feel = '', description = ''] = row
      .split('|')
      .map((field) => field.trim());
    // Players are separated by a comma and exactly one space: "flute,harp" would be looked up as a
    // single name. Duplicates stay, as each name is a player of its own: "violin, violin, viola,
    // cello" gives four players, in that order. An empty key or accompaniment has to become
    // undefined, and `||` does this where `??` would let "" through. So "The Irish Washerwoman,
    // slow and easy" gets an undefined key and the feel "easy", while "Danny Boy" gets the key "F
    // major" and an undefined feel.
    return {
      title,
      notes: {
        piece,
        players: players.split(', ').map(instrumentNamed),
        key: key || undefined,
        feel: feel || undefined,
      },
      description,
    };
  });
