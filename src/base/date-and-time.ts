/** A moment as the user writes it: "14 May 2026, 18:30" */
export const dateAndTime = new Intl.DateTimeFormat(undefined, { dateStyle: "medium", timeStyle: "short" });

/** "14 May" */
export const shortDay = new Intl.DateTimeFormat(undefined, { month: "short", day: "numeric" });
