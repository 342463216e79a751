/*
 * Turns unknown JSON answers into the typed records that the rest of the program uses. Field
 * readers are built from small to large: texts and sizes go into records, `needing` names the keys
 * without which a record counts for nothing, and `list` reads the entries. The readers for lists
 * and for a single item throw a `PlimsaApiError` when the outer shape is wrong, while the one for
 * profiles falls back to an empty object.
 */
import {
  always,
  type Field,
  flag,
  isRecord,
  list,
  needing,
  number,
  oneOf,
  orNull,
  readFields,
  record,
  text,
  whole,
} from "../../base/field.ts";
import { licences } from "../../design/licences.ts";
import type { CommonsItem, CommonsPage, PexelsPage, ProfileAnswer, ShelfBook } from "./records.ts";
import { PlimsaApiError } from "./request.ts";

/**
 * Lists as the panels can draw them: a photo without a description or a book without an author is usual, and one
 * entry that says nothing must not take the others with it.
 */
const said = always("", text(""));
/**
 * A missing size reads as 1 rather than 0, so that a ratio of width to height stays finite.
 */
const pixels = always(1, number(1, 1e6, 1));

const photo = needing(
  ["id"],
  record({
    ...{ id: text(), type: said, alt: said, photographer: said, photographerURL: text(), sourceURL: text() },
    ...{ previewURL: said, workingURL: said, width: pixels, height: pixels },
  }),
);

const allowance = needing(["published", "limit"], record({ published: whole(0, 1e9), limit: whole(0, 1e9) }));

const nobody = { displayName: "", handle: "" };

/**
 * An unknown kind drops the whole entry, while an unknown licence, such as "new", reads as
 * "credit".
 */
const sharedThing = needing(
  ["id", "kind"],
  record({
    ...{ id: text(), kind: oneOf(["asset", "brush", "template"]) },
    ...{ title: said, description: said, tags: always([], list(text(), 100, [])) },
    licence: always(
      "credit",
      oneOf(
        licences.map(({ code }) => code),
        "credit",
      ),
    ),
    creator: always(nobody, record({ displayName: said, handle: said }, nobody)),
    ...{ mine: always(false, flag(false)), held: always(false, flag(false)), status: said, mime: said },
    ...{ uses: always(0, whole(0, 1e12, 0)), width: pixels, height: pixels },
  }),
);

const book = needing(
  ["id"],
  record({
    ...{ id: text(), title: said, author: said, coverURL: text(), genre: text(), series: text() },
    ...{ rating: number(0, 1000), pages: whole(0, 1e6), favoriteQuote: text() },
  }),
);

/**
 * Status 200, since the request itself went through and only its body is of no use.
 */
const notUnderstood = () => new PlimsaApiError("Plimsa could not complete that request.", 200);

/** What has no such list isn't the service's answer. */
const answerWith =
  <Answer>(name: keyof Answer & string, fields: Readonly<Record<string, Field>>) =>
  (answer: unknown): Answer => {
    if (!isRecord(answer) || !Array.isArray(answer[name])) throw notUnderstood();
    return readFields(answer, fields) as Answer;
  };

export const readPhotos = answerWith<PexelsPage>("assets", {
  assets: list(photo),
  hasMore: always(false, flag(false)),
});

export const readCommons = answerWith<CommonsPage>("items", {
  ...{ items: list(sharedThing), cursor: orNull(text()), quota: allowance, admin: flag() },
});

export function readCommonsItem(answer: unknown): CommonsItem {
  // An item without an id or a known kind ends in the error too, whereas in a list such an entry
  // is just left out.
  const item = isRecord(answer) && sharedThing(answer.item);
  if (!item) throw notUnderstood();
  return item as CommonsItem;
}

export const readShelf = answerWith<{ readonly books: readonly ShelfBook[] }>("books", { books: list(book) });

const profile = record({
  ...{ profile: record({ handle: text(), displayName: text() }), commons: allowance },
});

/**
 * Gives {} instead of throwing when nothing can be read, so that the result can be destructured.
 */
export const readProfile = (answer: unknown) => (profile(answer) ?? {}) as ProfileAnswer;
