import { expect, test } from "vitest";
import { designFromArtboards } from "../document.ts";
import { createDesignHistory } from "../history.ts";
import { createLayer } from "../layer-factory.ts";
import { createSymbol, placeSymbol } from "../live/symbols.ts";
import { insertLayers, updateLayers } from "../operations/layers.ts";
import { rotateLayers } from "../operations/transform.ts";
import type { Design, Layer } from "../records/index.ts";
import { qrChecks } from "./checks.ts";
import { buildQrLayers, placedCodeSpec, updateQrCode } from "./code-layers.ts";
import { qrPayload } from "./payload.ts";
import { plainSpec, type QrContent, type QrSpec } from "./spec.ts";

test.each<[QrContent, string]>([
  [{ type: "link", url: " book.example/a " }, "https://book.example/a"],
  [{ type: "link", url: "MAILTO:me@book.example" }, "MAILTO:me@book.example"],
  [{ type: "text", text: " kept as it is " }, " kept as it is "],
  [
    { type: "email", email: "a@b.example", subject: "Signed copy" },
    "mailto:a@b.example?subject=Signed%20copy",
  ],
  [{ type: "wifi", ssid: "Café; 2:30", password: 'a"b\\' }, 'WIFI:T:WPA;S:Café\\; 2\\:30;P:a\\"b\\\\;;'],
  [{ type: "wifi", ssid: "a;b", password: "unused", security: "nopass" }, "WIFI:T:nopass;S:a\\;b;;"],
  [{ type: "phone", phone: "+44 (20) 79-46" }, "tel:+44207946"],
  [{ type: "sms", phone: "12 3", body: "Hi: you" }, "SMSTO:123:Hi: you"],
  [
    { type: "contact", name: "Marrin, Isolde", phone: "1 2" },
    "BEGIN:VCARD\nVERSION:3.0\nFN:Marrin\\, Isolde\nN:Marrin\\, Isolde;;;;\nTEL:1 2\nEND:VCARD",
  ],
  [{ type: "contact", org: "A house without a name" }, ""],
])("%o opens as %s", (content, payload) => {
  expect(qrPayload(content)).toBe(payload);
});

const spec: QrSpec = { ...plainSpec, content: { type: "link", url: "book.example" } };

/** A placed code on the second of two pages that was turned by 30 degrees, and its group */
function turnedCode(): { doc: Design; boardID: string; group: () => Layer; parts: () => readonly Layer[] } {
  const page = { name: "Cover", width: 1000, height: 500, background: "#ffffff" };
  const design = designFromArtboards([page, page]);
  const [, board] = design.artboards;
  const made = buildQrLayers(spec, board, { x: 100, y: 100, size: 200 });
  const placed = insertLayers(design, board.id, [made.group, ...made.parts]);
  const { layers } = placed.artboards[1];
  const result = {
    doc: rotateLayers(placed, board.id, [made.group.id], { x: board.x + 200, y: 200 }, 30, layers),
    boardID: board.id,
    group: () => result.doc.artboards[1].layers.find(({ id }) => id === made.group.id)!,
    parts: () => result.doc.artboards[1].layers.filter(({ parent }) => parent === made.group.id),
  };
  return result;
}

test("a turned code that is edited stays turned, and keeps its name, its effects and what was put beside it", () => {
  const code = turnedCode();
  const { id } = code.group();
  const caption = createLayer("text", { name: "Scan me", text: "Scan me", x: 10, y: 20, w: 20, h: 4 });
  code.doc = insertLayers(code.doc, code.boardID, [caption], id);
  code.doc = updateLayers(code.doc, code.boardID, [id], { name: "Order here", opacity: 0.5 });
  const before = code.parts().find(({ name }) => name === "QR dots")!;
  const next = { ...spec, content: { type: "link", url: "book.example/second/edition" } } as const;
  code.doc = updateQrCode(code.doc, code.boardID, id, next);

  expect(code.group()).toMatchObject({ name: "Order here", opacity: 0.5, qr: { content: next.content } });
  expect(code.parts().map(({ name }) => name)).toContain("Scan me");
  const after = code.parts().find(({ name }) => name === "QR dots")!;
  expect(after.path).not.toEqual(before.path);
  for (const field of ["x", "y", "w", "h", "rotation"] as const)
    expect(after[field]).toBeCloseTo(before[field]);
});

test("the designer opens with the colours that the parts have been given", () => {
  const code = turnedCode();
  const ids = (name: string) => code.parts().flatMap((part) => (part.name === name ? part.id : []));
  code.doc = updateLayers(code.doc, code.boardID, ids("QR dots"), { fill: "#004400" });
  code.doc = updateLayers(code.doc, code.boardID, ids("QR background"), { hidden: true });
  expect(placedCodeSpec(code.doc.artboards[1], code.group(), {})).toMatchObject({
    colour: "#004400",
    background: "transparent",
  });
});

test("a logo that was replaced on the page stays when the code is edited, and another one isn't cut like it", () => {
  const code = turnedCode();
  const { id } = code.group();
  const assets = {
    old: { src: "picture:old" },
    replaced: { src: "picture:replaced" },
    next: { src: "picture:next" },
  };
  const logo = { src: "picture:old", size: 22, plate: true, plateColour: "#ffffff" };
  const update = (src: string, assetID: string) =>
    updateQrCode({ ...code.doc, assets }, code.boardID, id, { ...spec, logo: { ...logo, src } }, assetID);
  const logoLayer = () => code.parts().find(({ name }) => name === "Logo")!;
  code.doc = update("picture:old", "old");
  const crop = { x: 10, y: 20, zoom: 2 };
  code.doc = updateLayers(code.doc, code.boardID, [logoLayer().id], { assetID: "replaced", crop });
  const { src } = placedCodeSpec(code.doc.artboards[1], code.group(), assets).logo!;
  expect(src).toBe("picture:replaced");
  code.doc = update(src, "replaced");
  expect(logoLayer().crop).toEqual(crop);
  code.doc = update("picture:next", "next");
  expect(logoLayer()).toMatchObject({ assetID: "next" });
  expect(logoLayer().crop).toBeUndefined();
});

test("a code that is a symbol opens with its newest link, whichever copy is edited", () => {
  const code = turnedCode();
  const made = createSymbol(code.doc, code.boardID, [code.group().id], "Order here").doc;
  const [first] = made.artboards;
  const history = createDesignHistory(placeSymbol(made, first.id, made.symbols![0]!.id).doc);
  const next = { ...spec, content: { type: "link", url: "book.example/second" } } as const;
  history.commit(updateQrCode(history.doc, code.boardID, code.group().id, next));
  const copy = history.doc.artboards[0].layers.find(({ qr }) => qr)!;
  expect(placedCodeSpec(history.doc.artboards[0], copy, {}).content).toEqual(next.content);
});

test("every check speaks", () => {
  const logo = { src: "", size: 28, plate: true, plateColour: "#ffffff" };
  const pale = { ...spec, colour: "#cccccc", margin: 0, logo };
  const found = qrChecks(pale, { ground: [], version: 20, square: 0.2 });
  expect(found.map(({ level }) => level)).toEqual(["bad", "bad", "warn", "warn", "bad"]);
  const dark = { type: "linear", angle: 0, stops: [{ offset: 0, color: "#111111" }] } as const;
  const hidden = { ...spec, colour: "#ffd0dc", eyeColour: "#111111", gradient: dark };
  expect(qrChecks(hidden, { ground: [], version: 2 })[0].level).toBe("good");
  const onPhoto = { ...spec, colour: "#111111", eyeColour: "#111111", background: "transparent" };
  const photo = qrChecks(onPhoto, { ground: ["#222222", "#ffffff"], version: 2 });
  expect(photo[0].level).toBe("bad");
});
