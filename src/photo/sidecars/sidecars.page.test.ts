/*
 * Checks that sidecars carry a photo's edits there and back, and that they find their photos in
 * the library. The first four tests work on text alone: they write a sidecar, sometimes alter it
 * with replacements as another program might, and read it again. The last one runs files through
 * the real library store, which is why it is emptied before each test.
 */
import { beforeEach, expect, test } from "vitest";
import { defaultAdjustments } from "../../design/adjustments.ts";
import { emptyLibrary } from "../library/empty-library.ts";
import { addLibraryPhoto, listLibraryPhotos } from "../library/library-store.ts";
import type { PhotoRecord } from "../library/photo-record.ts";
import { samplePhoto } from "../library/sample-photo.ts";
import { applyXmpSidecars, sidecarFiles } from "./sidecar-files.ts";
import { readXmpSidecar, writeXmpSidecar } from "./xmp-sidecar.ts";

beforeEach(emptyLibrary);

const crop = { cx: 0.5, cy: 0.5, w: 0.5, h: 0.25, angle: 2.5 };
/**
 * Has something for each way a value can travel: settings with a counterpart in other programs, a
 * local adjustment and a filter that only our own record can hold, and texts that need escaping or
 * contain a control character.
 */
const developed = samplePhoto({
  rating: 4,
  flag: "pick",
  label: "green",
  keywords: ["sea & \u0001sand", 'a "word"'],
  caption: "<First>\nday",
  edits: {
    adjustments: { exposure: 33.3, locals: [{ id: "a", kind: "sky", adj: { exposure: -15 } }] },
    filters: [{ id: "f", kind: "lut", amount: 80, cube: "2:AAAA" }],
    crop,
  },
});

test("a photo's sidecar gives back all that was done to it", () => {
  const { rating, flag, label, caption, edits } = developed;
  expect(readXmpSidecar(writeXmpSidecar(developed))).toEqual({
    rating,
    flag,
    label,
    caption,
    edits,
    keywords: ["sea & sand", 'a "word"'],
  });
  // A rejection takes the place of the stars in the file, so the 3 is not written and doesn't come
  // back.
  const rejected = writeXmpSidecar(samplePhoto({ flag: "reject", rating: 3 }));
  expect(rejected).toContain('xmp:Rating="-1"');
  expect(readXmpSidecar(rejected)).toEqual({ flag: "reject" });
});

test("what we write for other programs is what we read from them", () => {
  const adjustments = {
    exposure: 50,
    contrast: 92,
    blackPoint: 10,
    sharpen: 20,
    vignette: -30,
    curves: {
      r: [
        { x: 255, y: 250 },
        { x: 0, y: 20 },
      ],
    },
    hsl: { aqua: { h: 3, s: 0, l: -4 } },
    grade: { mids: { h: 30, s: 8, l: 0 }, blending: 55, balance: 0 },
  };
  const text = writeXmpSidecar(samplePhoto({ edits: { adjustments, crop } }));
  // 50 is 0.75 stops and 92 is 8 below neutral. The match spans two lines, so it also holds the
  // order and the indentation.
  expect(text).toContain('crs:Exposure2012="+0.75"\n    crs:Contrast2012="-8"');
  // Breaks the JSON of our own record, so that reading has to rely on the settings for other
  // programs alone.
  const foreign = readXmpSidecar(text.replace(/vemble:Edits="[^"]*"/, 'vemble:Edits="{"'));
  expect(foreign?.edits?.crop).toEqual(crop);
  // The curve went in from right to left and is written from left to right, hence the reversed
  // points.
  expect(foreign?.edits?.adjustments).toMatchObject({
    ...adjustments,
    curves: { r: adjustments.curves.r.toReversed() },
  });
});

test("what another program has changed since comes over our own record, which keeps the rest", () => {
  // The replacements depend on the exact text written: 33.3 is 0.4995 stops, rounded to "+0.5". If
  // the format changed they would replace nothing.
  const changed = writeXmpSidecar(developed)
    .replace('crs:Exposure2012="+0.5"', 'crs:Exposure2012="+0.75"')
    .replace('crs:CropAngle="2.5"', 'crs:CropAngle="1.00"')
    .replace(/(x-default">)[^<]*/, "$1Second day");
  const { adjustments, filters } = developed.edits!;
  const { edits, ...others } = readXmpSidecar(changed)!;
  expect(others).toMatchObject({ rating: 4, flag: "pick", caption: "Second day" });
  // Only the exposure moves, to 0.75 / 1.5 * 100 = 50. The local adjustment and the filter exist
  // only in our record and must survive.
  expect(edits).toMatchObject({ adjustments: { ...adjustments, exposure: 50 }, filters });
  expect(edits?.crop).toEqual({ ...crop, angle: 1 });
  const rejected = writeXmpSidecar(samplePhoto({ flag: "reject" }));
  // Stars given to a rejected photo take the rejection back, and the null says so expressly.
  expect(readXmpSidecar(rejected.replace('Rating="-1"', 'Rating="3"'))).toEqual({ flag: null, rating: 3 });
});

test("values may stand as elements, and odd ones are left out", () => {
  const elements = (inside: string) => `<x:xmpmeta xmlns:x="adobe:ns:meta/">
    <rdf:RDF xmlns:rdf="http://www.w3.org/1999/02/22-rdf-syntax-ns#">
    <rdf:Description xmlns:crs="http://ns.adobe.com/camera-raw-settings/1.0/" xmlns:xmp="http://ns.adobe.com/xap/1.0/">
    ${inside}</rdf:Description></rdf:RDF></x:xmpmeta>`;
  const text = elements(`<crs:Contrast2012>+20</crs:Contrast2012><crs:Exposure2012>bright</crs:Exposure2012>
    <crs:Temperature>5900</crs:Temperature><crs:Sharpness>40</crs:Sharpness><xmp:Label>Chartreuse</xmp:Label>
    <crs:ToneCurvePV2012><rdf:Seq><rdf:li>0, 0</rdf:li><rdf:li>255, 255</rdf:li></rdf:Seq></crs:ToneCurvePV2012>`);
  const settings = readXmpSidecar(text);
  expect(settings?.label).toBeUndefined();
  // "bright" is no number and leaves the exposure neutral; 5900 kelvin gives 10.
  expect(settings?.edits?.adjustments).toMatchObject({ contrast: 120, exposure: 0, temperature: 10 });
  expect(settings?.edits?.adjustments?.sharpen).toBeCloseTo(26.67);
  expect(settings?.edits?.adjustments).not.toHaveProperty("curves");
  // The nested description has a contrast, a grayscale and a curve of its own, none of which may
  // reach the photo. With "As Shot" the 3200 kelvin are ignored too, so only defaults remain.
  const profile = `<crs:Contrast2012>0</crs:Contrast2012><crs:WhiteBalance>As Shot</crs:WhiteBalance>
    <crs:Temperature>3200</crs:Temperature><crs:Look><rdf:Description crs:Name="Colour"><crs:Parameters>
    <rdf:Description crs:ConvertToGrayscale="True" crs:Contrast2012="+50"><crs:ToneCurvePV2012><rdf:Seq>
    <rdf:li>0, 0</rdf:li><rdf:li>22, 16</rdf:li><rdf:li>255, 255</rdf:li></rdf:Seq></crs:ToneCurvePV2012>
    </rdf:Description></crs:Parameters></rdf:Description></crs:Look>`;
  expect(readXmpSidecar(elements(profile))?.edits?.adjustments).toEqual(defaultAdjustments());
  expect(readXmpSidecar(elements(""))).toEqual({});
  // An unclosed element is no XML and gives null, unlike the valid but empty description above.
  expect(readXmpSidecar("<x:xmpmeta>")).toBe(null);
});

test("sidecars find the photos that came with them, and each of several photos of one name", async () => {
  const add = async (id: string, fields: Partial<PhotoRecord>): Promise<PhotoRecord> => {
    const photo = samplePhoto({ id, ...fields });
    await addLibraryPhoto(photo, new Blob(["x"]));
    return photo;
  };
  const older = { name: "IMG_1.JPG", taken: 9 };
  // The first two share a capture time and so one sidecar, the RAW's. The third was taken at
  // another time and needs its own.
  const saved = [
    samplePhoto({ id: "1", name: "Img_1.cr2", raw: true, rating: 1 }),
    samplePhoto({ id: "2", name: "IMG_1.JPG", rating: 2 }),
    samplePhoto({ id: "3", name: "img_1.png", rating: 3, exif: { taken: "2026" } }),
  ];
  const files = sidecarFiles(saved).map(({ name, blob }) => new File([blob], name));
  expect(files.map(({ name }) => name)).toEqual(["Img_1.xmp", "img_1-2.xmp"]);

  await add("old", older);
  const imported = [
    await add("raw", { name: "Img_1.cr2", raw: true }),
    await add("jpeg", { name: "IMG_1.JPG" }),
    await add("png", { name: "img_1.png", exif: { taken: "2026" } }),
  ];
  // Only ".xmp" is cut off, which leaves "img_1.jpg"; photos are looked up without their
  // extension, so this one finds none.
  const stray = new File(["<x/>"], "IMG_1.JPG.xmp");
  expect(await applyXmpSidecars([...files, stray], [imported])).toBe(2);
  const ratings = (await listLibraryPhotos()).map(({ id, rating }) => [id, rating]);
  // The older photo of the same name stays untouched because the imported ones are searched first,
  // and the JPEG gets nothing as the sidecar went to its RAW.
  expect(Object.fromEntries(ratings)).toEqual({ old: 0, raw: 1, jpeg: 0, png: 3 });
});
