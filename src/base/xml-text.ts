/** Characters that no XML may hold, in whatever form: one of them makes the whole file unreadable. */
const forbidden = /[^\t\n\r\u0020-\ud7ff\ue000-\ufffd\u{10000}-\u{10ffff}]/gu;

/** A text as it stands between the marks of an XML file, or in one of its attributes */
export const xmlText = (text: string): string =>
  text.replace(forbidden, "").replace(/[&<>"']/g, (letter) => `&#${letter.charCodeAt(0)};`);
