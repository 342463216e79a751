import { clamp } from "../../base/maths.ts";
import type { BookData, Design, Layer } from "../records/index.ts";

const dayLength = 86_400_000;

/** What a text layer shows: its own words, or those that its book gives. */
export function boundText(
  layer: Pick<Layer, "text" | "bind">,
  design: Pick<Design, "books"> | undefined,
  now: number = Date.now(),
): string {
  const own = layer.text ?? "";
  const { bind } = layer;
  if (!bind) return own;
  const book = bind.bookID ? design?.books?.[bind.bookID] : undefined;
  const date = bind.date || book?.release;
  if (date && bind.field === "countdown") return countdown(date, now) ?? own;
  if (date && bind.field === "release") return longDate(date) ?? own;
  return book ? bookText(book, bind.field, own) : own;
}

function bookText(book: BookData, field: string, own: string): string {
  switch (field) {
    case "title":
    case "author":
      return book[field] ?? "";
    case "series":
    case "genre":
      return book[field] || own;
    case "pages":
      return book.pages ? `${book.pages} pages` : own;
    case "rating":
      return book.rating ? ratingStars(book.rating) : own;
    case "quote":
      return book.quote ? `“${book.quote}”` : own;
    default:
      return own;
  }
}

export function ratingStars(rating: number): string {
  const filled = Math.round(clamp(rating || 0, 0, 5));
  return "★".repeat(filled) + "☆".repeat(5 - filled);
}

function countdown(date: string, now: number): string | null {
  const release = new Date(`${date}T00:00:00`).getTime();
  if (Number.isNaN(release)) return null;
  // By the calendar: a day on which the clocks change is shorter or longer than others.
  const days = Math.round((release - new Date(now).setHours(0, 0, 0, 0)) / dayLength);
  if (days > 1) return `${days} days to go`;
  if (days === 1) return "1 day to go";
  return days === 0 ? "Out today!" : "Out now";
}

/** What all countdowns of the design say at that moment */
export const countdownsAt = (design: Pick<Design, "artboards" | "books">, now: number): string =>
  design.artboards
    .flatMap(({ layers }) => layers.filter(({ bind }) => bind?.field === "countdown"))
    .map((layer) => boundText(layer, design, now))
    .join("\n");

/** Read at noon, so that no time zone moves it to a neighbouring day. */
function longDate(date: string): string | null {
  const noon = new Date(`${date}T12:00:00`);
  if (Number.isNaN(noon.getTime())) return null;
  return noon.toLocaleDateString(undefined, { day: "numeric", month: "long", year: "numeric" });
}
