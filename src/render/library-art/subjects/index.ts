import * as afterDark from "./after-dark.ts";
import * as animalsOfTheSea from "./animals-of-the-sea.ts";
import * as animalsSmallAndWinged from "./animals-small-and-winged.ts";
import * as animalsWithPaws from "./animals-with-paws.ts";
import * as booksAndDesks from "./books-and-desks.ts";
import * as booksAndDesksLetters from "./books-and-desks-letters.ts";
import * as booksAndDesksPlaces from "./books-and-desks-places.ts";
import * as borrowed from "./borrowed.ts";
import * as botanicals from "./botanicals.ts";
import * as botanicalsLeaves from "./botanicals-leaves.ts";
import * as botanicalsSpring from "./botanicals-spring.ts";
import * as botanicalsSummer from "./botanicals-summer.ts";
import * as botanicalsWayside from "./botanicals-wayside.ts";
import * as charms from "./charms.ts";
import * as dark from "./dark.ts";
import * as darkAcademia from "./dark-academia.ts";
import * as darkMystery from "./dark-mystery.ts";
import * as drawnShapes from "./drawn-shapes.ts";
import * as gardenFlowers from "./garden-flowers.ts";
import * as holidays from "./holidays.ts";
import * as keepsakes from "./keepsakes.ts";
import * as kitchenFruit from "./kitchen-fruit.ts";
import * as kitchenTable from "./kitchen-table.ts";
import * as legends from "./legends.ts";
import * as magic from "./magic.ts";
import * as modernRetro from "./modern-retro.ts";
import * as modernRomance from "./modern-romance.ts";
import * as modernSpace from "./modern-space.ts";
import * as modernTravel from "./modern-travel.ts";
import * as moths from "./moths.ts";
import * as myths from "./myths.ts";
import * as ornamentFrames from "./ornament-frames.ts";
import * as ornaments from "./ornaments.ts";
import * as outAndAbout from "./out-and-about.ts";
import * as peopleAndPlaces from "./people-and-places.ts";
import * as peopleAndPlacesFigures from "./people-and-places-figures.ts";
import * as peopleAndPlacesJourneys from "./people-and-places-journeys.ts";
import * as peopleAndPlacesTales from "./people-and-places-tales.ts";
import * as roundScenes from "./round-scenes.ts";
import * as scenesAndStamps from "./scenes-and-stamps.ts";
import * as seasons from "./seasons.ts";
import * as skyAndStars from "./sky-and-stars.ts";
import * as smallTown from "./small-town.ts";
import * as sports from "./sports.ts";
import * as stageAndWardrobe from "./stage-and-wardrobe.ts";
import * as tropes from "./tropes.ts";
import * as wildOnes from "./wild-ones.ts";
import * as winterHolidays from "./winter-holidays.ts";

/** Everything that the library can draw, by name */
export const subjects = {
  ...afterDark,
  ...animalsOfTheSea,
  ...animalsSmallAndWinged,
  ...animalsWithPaws,
  ...booksAndDesksLetters,
  ...booksAndDesksPlaces,
  ...booksAndDesks,
  ...borrowed,
  ...botanicalsLeaves,
  ...botanicalsSpring,
  ...botanicalsSummer,
  ...botanicalsWayside,
  ...botanicals,
  ...charms,
  ...darkAcademia,
  ...darkMystery,
  ...dark,
  ...drawnShapes,
  ...gardenFlowers,
  ...holidays,
  ...keepsakes,
  ...kitchenFruit,
  ...kitchenTable,
  ...legends,
  ...magic,
  ...modernRetro,
  ...modernRomance,
  ...modernSpace,
  ...modernTravel,
  ...moths,
  ...myths,
  ...ornamentFrames,
  ...ornaments,
  ...outAndAbout,
  ...peopleAndPlacesFigures,
  ...peopleAndPlacesJourneys,
  ...peopleAndPlacesTales,
  ...peopleAndPlaces,
  ...roundScenes,
  ...scenesAndStamps,
  ...seasons,
  ...skyAndStars,
  ...smallTown,
  ...sports,
  ...stageAndWardrobe,
  ...tropes,
  ...wildOnes,
  ...winterHolidays,
};

export type SubjectName = keyof typeof subjects;
export type ColoursOf<Name extends SubjectName> = Partial<(typeof subjects)[Name]["colours"]>;
