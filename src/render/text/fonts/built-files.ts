/** By path: the address of every installed font file. For the built page alone, as it names them all. */
export const builtFontFiles = import.meta.glob<string>(
  [
    "/node_modules/@fontsource/*/files/*.woff2",
    // The same emoji once more, in pieces
    "!/node_modules/@fontsource/noto-emoji/files/noto-emoji-[0-9]*",
  ],
  { eager: true, query: "?url", import: "default" },
);
