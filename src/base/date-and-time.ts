/** A moment as the user writes it: "14 May 2026, 18:30" */
export const dateAndTime = new Intl.DateTimeFormat(undefined, { dateStyle: "medium", timeStyle: "short" });

/** The day in the user's own time, as the fields for dates have it: "2026-05-14" */
export const dayOf = (moment: Date): string =>
  [moment.getFullYear(), moment.getMonth() + 1, moment.getDate()]
    .map((part) => String(part).padStart(2, "0"))
    .join("-");

/** So many days after today, whatever the clocks do in between */
export function dayAhead(days: number): string {
  const today = new Date();
  return dayOf(new Date(today.getFullYear(), today.getMonth(), today.getDate() + days));
}

/** "14 May" */
export const shortDay = new Intl.DateTimeFormat(undefined, { month: "short", day: "numeric" });
