import { expect, test } from "vitest";
import { designFromArtboards } from "../../design/document.ts";
import { buildQrLayers } from "../../design/qr/code-layers.ts";
import { ballStyles, dotStyles, frameStyles, plainSpec, type QrContent } from "../../design/qr/spec.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { readCode } from "./read-code.ts";

const contents: readonly QrContent[] = [
  { type: "link", url: "ploverandtide.example/saltmoth" },
  { type: "text", text: "Die Motten kommen heim – 海 🌊" },
  { type: "email", email: "isolde@marrin.example", subject: "Saltmoth, signed" },
  { type: "wifi", ssid: "Café; 2:30", password: "lamp-room" },
  { type: "phone", phone: "+44 20 7946 0958" },
  { type: "sms", phone: "+44 20 7946 0958", body: "Is the lamp lit?" },
  { type: "contact", name: "Isolde Marrin", org: "Plover & Tide" },
];

test("each kind of content reads back from the picture as it was typed, whatever the style", async () => {
  const page = { name: "Page", width: 640, height: 640, background: "#ffffff" };
  const logo = { src: "", size: 22, plate: true, plateColour: "#ffffff" };
  for (const [place, content] of contents.entries()) {
    const style = {
      dots: dotStyles[place % dotStyles.length],
      eyeFrame: frameStyles[place % frameStyles.length],
      eyeBall: ballStyles[place % ballStyles.length],
    };
    const spec = { ...plainSpec, ...style, content, logo: place % 2 ? logo : null };
    const { group, parts, payload } = buildQrLayers(spec, page, { x: 0, y: 0, size: 640 });
    const doc = designFromArtboards([{ ...page, layers: [group, ...parts] }]);
    const picture = await renderArtboard(doc, doc.artboards[0], new ImageCache());
    expect(await readCode(picture)).toBe(payload);
  }
});
