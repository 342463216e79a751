import { expect, test } from "vitest";
import { designFromArtboards } from "../../design/document.ts";
import { bookFieldPatch, bookFieldsFor, dashPatch, dashStyleOf, patchArtboard } from "./tables.ts";

test("a picture shows only a cover, and is unlinked by taking the binding away", () => {
  expect(bookFieldsFor("image").map(({ label }) => label)).toEqual(["Not linked", "Book cover"]);
  const bind = { bookID: "b1", field: "title" };
  expect(bookFieldPatch({ bind }, "author")).toEqual({ bind: { bookID: "b1", field: "author" } });
  expect(bookFieldPatch({ bind }, "")).toEqual({ bind: undefined });
});

test("dash patterns have names", () => {
  expect([undefined, [2, 2], [0.5, 3]].map(dashStyleOf)).toEqual(["solid", "dash", "dot"]);
  for (const kind of ["shape", "vector"] as const)
    for (const style of ["solid", "dash", "dot"] as const)
      expect(dashStyleOf(dashPatch(kind, style).dash)).toBe(style);
});

test("a patched artboard keeps the mirror of the active one", () => {
  const board = { name: "A", width: 10, height: 10, background: "#ffffff" };
  const design = designFromArtboards([board, board]);
  const [first, second] = design.artboards;
  expect(patchArtboard(design, first!.id, { background: "#000000" }).background).toBe("#000000");
  const other = patchArtboard(design, second!.id, { background: "#000000" });
  expect([other.background, other.artboards[1].background]).toEqual(["#ffffff", "#000000"]);
});
