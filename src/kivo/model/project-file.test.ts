/*
 * Checks reading and writing of projects from outside, through parseProject and serializeProject.
 * Sound projects have to come back unchanged, damaged details are replaced by defaults while their
 * neighbours stay, and damage to the basics is refused with an error. Most cases build a small
 * film, spoil its JSON and look at what is read.
 */
import { expect, test } from "vitest";
import { EFFECTS } from "./catalogs/effects.ts";
import { makeKeyframe } from "./evaluation/keyframes.ts";
import { parseProject, serializeProject } from "./project-file.ts";
import { createAudioFx } from "./records/audio-effects.ts";
import { newClip } from "./records/clip.ts";
import { defaultText } from "./records/contents.ts";
import { createGrade } from "./records/grade.ts";
import { createProject } from "./records/project.ts";
import { bars, sampleFilm } from "./sample-film.ts";
import { PROJECT_TEMPLATES } from "./templates/starters.ts";

test.each(PROJECT_TEMPLATES.map((starter) => [starter.name, starter.build()]))(
  "%s is written, read and written again as the same text",
  (_, project) => {
    // mood is no field of a project, hence the cast. It has to survive both ways, with its nested
    // null.
    const text = serializeProject({ ...project, mood: { stars: [1, null] } } as typeof project);
    expect(text.startsWith(`{"app":"Vemble's Kivo","version":1,`)).toBe(true);
    expect(text).toContain(`"mood":{"stars":[1,null]}`);
    // Comparing texts also catches a changed order of fields, which comparing objects would let
    // pass.
    expect(serializeProject(parseProject(text))).toBe(text);
  },
);

test("effects keep every setting, colours too", () => {
  // Each setting stands at its maximum, once as a fixed value and once in a keyframe, so a range
  // that is too narrow for either shows up.
  const clips = EFFECTS.map(({ id: type, params }) => {
    const most = params.map(({ k, max }) => [k, max] as const);
    // The e in the path is the id of the effect below; the two have to agree.
    const keys = most.map(([k, v]) => [`fx.e.${k}`, [makeKeyframe(0, v)]] as const);
    return newClip("image", "t", 0, 9, {
      effects: [{ id: "e", type, enabled: true, params: Object.fromEntries(most) }],
      keys: Object.fromEntries(keys),
    });
  });
  expect(parseProject(serializeProject({ ...createProject(), clips })).clips).toEqual(clips);
});

test("missing fields take their defaults, one level deep", () => {
  const { tracks, ...film } = sampleFilm([["talk", "A1", 0, 10]]);
  const eq = { on: true, hp: 80 };
  const text = JSON.stringify({
    version: 1,
    tracks: [{ id: tracks[3]!.id, kind: "audio", fx: { eq } }],
    clips: [{ ...film.clips[0], transform: { x: 5 }, audioFx: {} }],
    master: { volume: -3 },
  });
  const read = parseProject(text);
  expect(bars(read)).toEqual({ A1: "talk 0-10 @0" });
  expect(read).toMatchObject({
    fps: 30,
    media: [],
    master: { volume: -3, limiter: true, fx: createAudioFx() },
  });
  // eq comes back with just the two values it was given: missing groups of fx are filled in, but
  // not what is missing inside a group.
  expect(read.tracks[0]!.fx).toEqual({ ...createAudioFx(), eq });
  expect(read.clips[0]).toMatchObject({ transform: { x: 5, scale: 1 }, audioFx: createAudioFx() });
});

test("a field of another kind counts as missing", () => {
  const film = sampleFilm([["title", "V1", 0, 10]]);
  const [clip] = film.clips;
  const broken = {
    ...clip,
    keys: null,
    effects: 5,
    name: {},
    text: { text: "Moon", size: null },
    volume: -3,
  };
  // The sound volume of -3 stays, so one wrong field doesn't cost the clip its others.
  const [read] = parseProject(JSON.stringify({ ...film, clips: [broken] })).clips;
  expect(read).toMatchObject({ keys: {}, effects: [], name: "text", volume: -3 });
  expect(read!.text).toEqual(defaultText("Moon"));
});

test("grades are whole again, whatever was damaged in them, and whole ones stay as they are", () => {
  const film = sampleFilm([["cover", "V1", 0, 10]]);
  // Puts the same grade into a clip and the gallery, as both have to be mended alike. The null
  // before it is dropped, which is why the tests find the grade at gallery[0].
  const read = (grade: unknown) => {
    const text = JSON.stringify({
      ...film,
      clips: [{ ...film.clips[0], grade }],
      gallery: [null, { grade }],
    });
    return parseProject(text);
  };
  const whole = createGrade();
  expect(read(whole).clips[0]!.grade).toEqual(whole);
  const [node] = whole.nodes;
  const curves = { ...node!.curves, y: [[0, null]], r: [[0.5, 1]] };
  // A null window, a plain number for lift and a curve point without a value go back to their
  // defaults, and the 7 leaves the list. The curve r and the exposure are valid and stay.
  const damaged = { ...whole, nodes: [{ ...node, window: null, lift: 3, curves, exposure: 1 }, 7] };
  const mended = { ...node, exposure: 1, curves: { ...node!.curves, r: [[0.5, 1]] } };
  expect(read(damaged).clips[0]!.grade!.nodes).toEqual([mended]);
  expect(read(damaged).gallery[0]!.grade.nodes).toEqual([mended]);
  // Without a list of nodes, the grade gets one node instead of none.
  expect(read({ nodes: null }).clips[0]!.grade!.nodes).toHaveLength(1);
});

test.each([
  ["a version as text", { version: "1" }],
  ["no clips", { clips: undefined }],
  ["a rate of 0", { fps: 0 }],
  ["a text for a length", { clips: [{ kind: "text", start: 0, length: "10" }] }],
  ["a track that is nothing", { tracks: [null] }],
])("%s is refused", (_, wrong) => {
  // JSON.stringify leaves out fields that are undefined, so the clips are truly absent from this
  // text.
  const text = JSON.stringify({ ...createProject(), ...wrong });
  expect(() => parseProject(text)).toThrow("That isn't a Vemble's Kivo project.");
});
