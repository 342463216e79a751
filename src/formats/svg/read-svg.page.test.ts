import { expect, test } from "vitest";
import type { Artboard, Layer } from "../../design/records/index.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { decodeBlob } from "../../store/decode-blob.ts";
import { readSvg } from "./read-svg.ts";

const svg = (content: string, size = 200) =>
  `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" viewBox="10 20 ${size} ${size}">${content}</svg>`;

/** The share of pixels that differ from what the browser makes of the file */
async function difference(
  markup: string,
): Promise<{ share: number; board: Artboard; layers: readonly Layer[]; warnings: readonly string[] }> {
  const file = new Blob([markup], { type: "image/svg+xml" });
  const { doc, warnings } = await readSvg("a.svg", file);
  const [board] = doc.artboards;
  const ours = await renderArtboard(doc, board!, new ImageCache(), {});
  const canvas = new OffscreenCanvas(ours.width, ours.height);
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  context.drawImage(await decodeBlob(file), 0, 0, ours.width, ours.height);
  const theirs = context.getImageData(0, 0, ours.width, ours.height).data;
  context.clearRect(0, 0, ours.width, ours.height);
  context.drawImage(ours, 0, 0);
  const own = context.getImageData(0, 0, ours.width, ours.height).data;
  let off = 0;
  for (let at = 0; at < own.length; at += 4)
    if ([0, 1, 2, 3].some((channel) => Math.abs(own[at + channel]! - theirs[at + channel]!) > 40)) off++;
  return { share: off / (own.length / 4), board: board!, layers: board!.layers, warnings };
}

/** A picture of one blue pixel */
const dot = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="1" height="1"><rect width="1" height="1" fill="#09c"/></svg>')}`;

const gradient = `<defs><linearGradient id="g" x1="0" y1="0" x2="1" y2="1"><stop stop-color="#f40"/><stop offset="1" stop-color="#04f" stop-opacity=".2"/></linearGradient></defs>`;

test.each<[string, string, number]>([
  [
    "shapes with styles from a sheet",
    `<style>.a{fill:#2a8;stroke:#123;stroke-width:6}</style><rect class="a" x="30" y="40" width="90" height="60" rx="12"/><circle class="a" cx="140" cy="150" r="30"/>`,
    2,
  ],
  ["arcs without gaps", `<path d="M60 60a25 25 0 0150 0 25 25 0 01-50 0z" fill="#a33"/>`, 1],
  [
    "a fading gradient on a wide box",
    `${gradient}<rect x="20" y="60" width="170" height="50" fill="url(#g)"/>`,
    1,
  ],
  [
    "a turned oval of colours around a point aside",
    `<radialGradient id="r" fx=".3" fy=".35" gradientTransform="rotate(20 .5 .5)"><stop stop-color="#fe8"/><stop offset="1" stop-color="#306"/></radialGradient><path d="M20 50h180v110q-90 40-180 0z" fill="url(#r)"/>`,
    1,
  ],
  [
    "pointed corners, as long as the drawing lets them be",
    `<path d="M40 60l120 14-120 14M40 120l120 14-120 14" fill="none" stroke="#333" stroke-width="9" stroke-miterlimit="9"/><path d="M40 180l120 9-120 9" fill="none" stroke="#333" stroke-width="9"/>`,
    2,
  ],
  [
    "a part that only its frame lets through, and a dashed line that starts within a gap",
    `<svg x="30" y="40" width="90" height="60" viewBox="0 0 30 30"><circle cx="25" cy="20" r="18" fill="#285"/></svg><path d="M20 150h170" stroke="#000" stroke-width="12" stroke-dasharray="30 20" stroke-dashoffset="38"/>`,
    5,
  ],
  [
    "a dashed ring in a run of colours",
    `${gradient}<circle cx="110" cy="120" r="60" fill="none" stroke="url(#g)" stroke-width="14" stroke-dasharray="30 12"/>`,
    1,
  ],
  [
    "turned groups that fade as one",
    `<g opacity=".5" transform="rotate(20 100 100)"><rect x="50" y="50" width="80" height="80" fill="red"/><rect x="90" y="90" width="80" height="80" fill="blue"/></g>`,
    3,
  ],
  [
    "a group whose blending ends at its edge",
    `<rect x="40" y="50" width="150" height="60" fill="#fc0"/><g style="isolation:isolate"><rect x="80" y="70" width="60" height="90" style="mix-blend-mode:difference" fill="#09c"/></g>`,
    3,
  ],
  [
    "pictures that blend and fade, one of them within an edge",
    `<clipPath id="c"><circle cx="110" cy="80" r="40"/></clipPath><rect x="20" y="40" width="180" height="160" fill="#fc0"/><image x="40" y="40" width="140" height="70" preserveAspectRatio="none" style="mix-blend-mode:multiply;opacity:.5" clip-path="url(#c)" href="${dot}"/><image x="40" y="130" width="140" height="50" preserveAspectRatio="none" style="mix-blend-mode:multiply" opacity=".8" href="${dot}"/>`,
    5,
  ],
  [
    "a clipped picture of shapes",
    `<clipPath id="c"><circle cx="110" cy="120" r="50"/></clipPath><g clip-path="url(#c)"><rect x="20" y="30" width="90" height="170" fill="#283"/><rect x="110" y="30" width="90" height="170" fill="#823" stroke="#000" stroke-width="9"/></g>`,
    5,
  ],
  [
    "copies of a part",
    `<defs><g id="p"><rect width="20" height="20" fill="#60c"/></g></defs><use href="#p" x="40" y="50"/><use xlink:href="#p" x="90" y="50" transform="scale(1.3)"/>`,
    2,
  ],
  [
    "turned letters in a run of colours",
    `${gradient}<text x="40" y="90" font-family="DejaVu Sans" font-size="56" font-weight="700" transform="rotate(15 40 90)" fill="url(#g)">Moth</text>`,
    1,
  ],
  [
    "letters with a line over them, as a picture of themselves",
    `<text x="30" y="130" font-family="DejaVu Sans" font-size="60" fill="#fc0" stroke="#024" stroke-width="5">Salt</text>`,
    1,
  ],
  [
    "words that come twice, with another one between them and a point behind it",
    `<text x="20" y="70" font-family="DejaVu Sans" font-size="36">I. <tspan font-weight="700" fill="#c30">Or</tspan>. <tspan>I.</tspan></text>`,
    4,
  ],
  [
    "words along a curve, and letters that stand far apart, as pictures of themselves",
    `<path id="p" d="M20 120q90-90 180 0" fill="none"/><text font-family="DejaVu Sans" font-size="24"><textPath href="#p">Along a curve</textPath></text><text x="20 80 140" y="160 180 200" font-family="DejaVu Sans" font-size="24">abc</text>`,
    2,
  ],
  [
    "holes by the even-odd rule",
    `<path fill-rule="evenodd" d="M30 40h150v150h-150zM70 80h70v70h-70z" fill="#333"/>`,
    1,
  ],
  [
    "a blur, which layers don't have, as a picture of itself",
    `<filter id="f"><feGaussianBlur stdDeviation="5"/></filter><rect x="60" y="70" width="80" height="80" filter="url(#f)" fill="#c30"/>`,
    1,
  ],
  [
    "a filter that paints far beyond its shape, and a part that it borrows",
    `<filter id="f" filterUnits="userSpaceOnUse" x="10" y="20" width="200" height="200"><feOffset in="SourceGraphic" dx="110" result="a"/><feImage href="#b"/><feMerge><feMergeNode/><feMergeNode in="a"/></feMerge></filter><rect x="30" y="40" width="50" height="50" filter="url(#f)" fill="#c30"/><rect id="b" x="30" y="140" width="60" height="40" fill="#083"/>`,
    2,
  ],
  [
    "copies in the paints of what uses them",
    `<defs><path id="s" d="M30 40h70v70h-70z" stroke-width="8" fill="context-stroke" stroke="context-fill"/></defs><use href="#s" fill="#083" stroke="#fc0"/><use href="#s" x="85" y="80" fill="#049"/>`,
    2,
  ],
  [
    "lines in skewed space, and dots",
    `<path d="M40 160h70v-60" transform="skewX(-40) translate(110)" fill="none" stroke="#083" stroke-width="30"/><path d="M40 60v0" stroke="#c30" stroke-width="30" stroke-linecap="round"/>`,
    2,
  ],
  [
    "colours that turn about their own origin, and lines without a box for theirs",
    `<radialGradient id="r" gradientTransform="scale(2)" transform-origin=".5 .5"><stop/><stop offset=".4" stop-color="#083"/></radialGradient><rect x="20" y="40" width="120" height="150" fill="url(#r)"/><path d="M170 40v150" stroke-width="20" stroke="url(#r) #c30"/>`,
    2,
  ],
  [
    "arrows on a fading line, as shapes",
    `<marker id="m" viewBox="0 0 10 10" refX="5" refY="5" markerWidth="4" markerHeight="4" orient="auto-start-reverse"><path d="M0 0l10 5-10 5z" fill="context-stroke"/></marker><path d="M40 60q60-20 70 50h60" fill="none" stroke="#083" stroke-width="9" opacity=".6" marker-start="url(#m)" marker-mid="url(#m)" marker-end="url(#m)"/>`,
    5,
  ],
  [
    "lines under their areas",
    `<rect x="50" y="60" width="90" height="80" fill="#fc0" stroke="#049" stroke-width="24" paint-order="stroke"/>`,
    3,
  ],
  [
    "a blurred part under a sheet that paints everything, cut by a copy, in colours of its group",
    `<style>rect{fill:#a40}</style><g color="#049"><defs><linearGradient id="l"><stop stop-color="#fc0"/><stop offset="1" stop-color="currentColor"/></linearGradient><path id="p" d="M40 50h90v90z"/></defs></g><clipPath id="c"><use href="#p" x="20"/></clipPath><filter id="f"><feOffset dx="9"/></filter><g filter="url(#f)"><path d="M30 40h150v150H30z" fill="url(#l)" clip-path="url(#c)"/></g>`,
    1,
  ],
  [
    "parts for people of another language, which aren't drawn",
    `<rect x="30" y="40" width="90" height="60" fill="#083"/><rect x="30" y="40" width="90" height="60" systemLanguage="ru-RU"/>`,
    1,
  ],
])("%s look as in the browser", async (_what, content, count) => {
  const { share, layers } = await difference(svg(content));
  expect(share).toBeLessThan(0.005);
  expect(layers).toHaveLength(count);
});

test("a drawing whose frame cuts its view is as large as its frame", async () => {
  const sides = `viewBox="0 0 200 200" preserveAspectRatio="xMaxYMax slice" width="400" height="200"`;
  const { share, layers } = await difference(
    `<svg xmlns="http://www.w3.org/2000/svg" ${sides}><rect x="40" y="120" width="50%" height="60"/></svg>`,
  );
  expect(share).toBeLessThan(0.005);
  expect(layers).toHaveLength(1);
});

test("a drawing in millimetres is as large as on paper", async () => {
  const content = `<filter id="b"><feGaussianBlur stdDeviation="2"/></filter>
    <rect x="4" y="4" width="50%" height="12" rx="3" fill="#285" stroke="#123" stroke-width="1.5" stroke-dasharray="4 2"/>
    ${gradient}<path d="M5 20h40v10h-40z" fill="url(#g)"/><circle cx="25" cy="40" r="6" fill="#c30" filter="url(#b)"/>
    <svg x="2" y="32" width="12" height="12" viewBox="0 0 6 6"><path d="M0 0l9 9v-9z"/></svg>`;
  const { share, board } = await difference(
    `<svg xmlns="http://www.w3.org/2000/svg" width="50mm" height="50mm" viewBox="0 0 50 50">${content}</svg>`,
  );
  expect(share).toBeLessThan(0.005);
  expect([board.width, board.height]).toEqual([189, 189]);
});

test("a group that uses itself ends, and foreign addresses are never asked", async () => {
  const { layers } = await difference(
    svg(
      `<g id="a"><rect x="20" y="30" width="9" height="9"/><use href="#a"/></g><image href="https://example.org/a.png" width="9" height="9"/>`,
    ),
  );
  expect(layers.filter(({ kind }) => kind === "vector")).toHaveLength(1);
});

test("a map of very many paths looks as in the browser, also where paths overlap, are clipped, reused or have gradients", async () => {
  const dots = Array.from(
    { length: 9001 },
    (_, place) => `<path d="M${10 + (place % 95) * 2} ${20 + Math.floor(place / 95)}h1v1h-1z" fill="#357"/>`,
  );
  const content = `${gradient}<clipPath id="c"><path d="M60 50h70v90h-70z"/><path d="M140 50h20v90h-20z"/></clipPath>
    <g clip-path="url(#c)"><path d="M40 60h150v40H40z" fill="#c30"/><path d="M40 90h150v60H40z" fill="#c30"/></g>
    <g fill="url(#g)"><path d="M20 150h60v20H20z"/><path d="M90 150h110v20H90z"/></g>
    <path id="p" d="M20 180h20v30H20z" fill="#082"/><path d="M50 180h20v30H50z" fill="#082"/><use href="#p" x="70"/>
    <g fill="#609"><path d="M120 180h30v30h-30z"/><path d="M140 185v20h40v-20z"/></g>`;
  const { share, layers } = await difference(svg(dots.join("\n") + content));
  expect(share).toBeLessThan(0.005);
  expect(layers.length).toBeLessThan(20);
});

test("pictures that a file only names are told of, and leave no empty layers", async () => {
  const picture = (address: string) => `<image href="${address}" width="50" height="50"/>`;
  const { layers, warnings } = await difference(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100">${picture("sky.png")}${picture("https://example.org/sea.png")}${picture(dot)}</svg>`,
  );
  expect(layers).toHaveLength(1);
  expect(warnings).toEqual(["Some pictures were linked rather than embedded and couldn't be brought in."]);
});
