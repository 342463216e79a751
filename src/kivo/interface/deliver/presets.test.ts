/*
 * Checks the presets' pure functions against one landscape project and variants of it: sizes and
 * the preset picked by shape, file names, size estimates, and ranges.
 */
import { expect, test } from "vitest";
import { newClip } from "../../model/records/clip.ts";
import { createProject } from "../../model/records/project.ts";
import { deliverDefaults, estimatedSize, exportName, freeName, presetFor, rangeOf } from "./presets.ts";

/**
 * The slash and the colon are there for the file name test, which expects hyphens in their place.
 */
const project = createProject("Day 1/2: dusk", 1920, 1080, 30);
const portrait = { ...project, width: 1080, height: 1920 };

test("presets turn with the project, but those for social media", () => {
  const size = (...of: Parameters<typeof deliverDefaults>) => {
    const { width, height } = deliverDefaults(...of);
    return `${width}x${height}`;
  };
  expect(size("youtube", portrait)).toBe("1080x1920");
  expect(size("youtube4k", project)).toBe("3840x2160");
  expect(size("reel", project)).toBe("1080x1920");
  expect(size("feed", project)).toBe("1080x1350");
  expect(size("master", portrait)).toBe("1080x1920");
  // 1536 × 1920 is 0.8, just as 1080 × 1350 is. 1200 × 1080 matches no fixed size and falls
  // through to the master, which takes the project's own.
  const shapes = [project, portrait, { ...project, width: 1536, height: 1920 }, { ...project, width: 1200 }];
  expect(shapes.map(presetFor)).toEqual(["youtube", "youtube", "feed", "master"]);
});

test("names suit any disk, sizes are told as people read them, and a lone out point counts from the start", () => {
  expect([project.name, " ", "?"].map(exportName)).toEqual(["Day 1-2- dusk", "Kivo export", "-"]);
  const film = { ...deliverDefaults("youtube", project), from: 0 };
  const sizes = [
    estimatedSize({ ...film, to: 1800 }, 30),
    estimatedSize({ ...film, to: 1800, codec: "wav" }, 30),
    estimatedSize({ ...film, to: 300, codec: "png" }, 30),
    estimatedSize({ ...film, to: 36_000 }, 30),
    estimatedSize({ ...film, to: 15, codec: "wav" }, 30),
  ];
  // At 30 frames a second, 1800 frames are 60 s. Film and sound take 2.032 MB a second, so 121.92
  // MB in all; WAV takes 0.192 MB a second, so 11.52 MB. The last one, half a second of WAV, is
  // 0.096 MB and is told as the least amount, 0.1.
  expect(sizes).toEqual(["About 122 MB", "About 12 MB", "About 995 MB", "About 2.4 GB", "About 0.1 MB"]);
  const marked = { ...project, outPoint: 40, clips: [newClip("solid", project.tracks[0].id, 0, 90)] };
  expect([rangeOf(marked, "inout"), rangeOf(marked, "all")]).toEqual([
    [0, 40],
    [0, 90],
  ]);
});

test("a second network's film gets a name of its own, and a film made again keeps its name", () => {
  const made = new Map([
    ["Day 1-2- dusk.mp4", "youtube" as const],
    ["Night.wav", "wav" as const],
  ]);
  // YouTube made the file itself and keeps the name, the feed preset gets its word, and WAV has no
  // word to add.
  const names = (["youtube", "feed", "wav"] as const).map((preset) => freeName(project.name, preset, made));
  expect(names).toEqual([project.name, `${project.name} Instagram`, project.name]);
  // Only "Night.wav" was made, and the lookup is for "Night.mp4".
  expect(freeName("Night", "feed", made)).toBe("Night");
});
