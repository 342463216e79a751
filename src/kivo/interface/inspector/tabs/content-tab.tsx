/*
 * Chooses the inspector controls for a clip whose picture is generated, going by which record the
 * clip carries: text, shape, solid, particles or 3D title. Most controls are row descriptions that
 * Rows draws, with values read and written through a source bound to the clip's id. Title and
 * Particles wrap that source with withSpecial, so that a few fields run a project change of their
 * own. Typing, shuffling and switching to the emitter call the editor's change directly, with an
 * updater that works on the clip as it is then, not as it was last drawn.
 */
import { useEffect, useMemo, useRef } from "react";
import { Button, leaveByKey, PanelSection } from "../../../../kit/index.ts";
import type { Row } from "../../../../pickers/rows/row.ts";
import { Rows } from "../../../../pickers/rows/rows.tsx";
import {
  comesIn,
  textAnimationsIn,
  textAnimationsOut,
} from "../../../engine/rasters/text/text-animations.ts";
import { updateClip } from "../../../model/operations/changes.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import { defaultText, type TextContent } from "../../../model/records/contents.ts";
import { createEmitter, defaultParticles, type ParticlePreset } from "../../../model/records/particles.ts";
import { nameOfWords } from "../../../model/templates/parts.ts";
import { useEditorState, useKivo, useProject } from "../../editor/context.ts";
import { useClipSource, withSpecial } from "../clip-source.ts";
import { emitterRows, particleRows, shapeRows, solidRows, title3DRows, titleRows } from "./content-rows.ts";

/** What makes the picture of a clip that no file shows */
export function ContentTab({ clip }: { readonly clip: KivoClip }) {
  // The first record found decides, so a clip with both text and a shape would show the text
  // controls alone. A clip with none of the five leaves the tab empty.
  if (clip.text) return <Title clip={clip} />;
  if (clip.shape) return <Shape clip={clip} />;
  if (clip.solid) return <Sections id={clip.id} parts={[["Colour", solidRows]]} />;
  if (clip.particles) return <Particles clip={clip} />;
  if (clip.title3d)
    return (
      <PanelSection title="3D title">
        <Words id={clip.id} part="title3d" text={clip.title3d.text} lines={2} />
        <OwnRows id={clip.id} rows={title3DRows} />
      </PanelSection>
    );
  return null;
}

interface SectionsProps {
  readonly id: string;
  readonly parts: readonly (readonly [title: string, rows: readonly Row[]])[];
}

/**
 * The title doubles as the React key, so titles within one list must differ.
 */
const Sections = ({ id, parts }: SectionsProps) =>
  parts.map(([title, rows]) => (
    <PanelSection key={title} title={title}>
      <OwnRows id={id} rows={rows} />
    </PanelSection>
  ));

/**
 * A component of its own because useClipSource is a hook: Sections draws its groups inside a map,
 * where a hook may not be called.
 */
function OwnRows({ id, rows }: { readonly id: string; readonly rows: readonly Row[] }) {
  return <Rows rows={rows} source={useClipSource(id)} />;
}

/**
 * The object is rebuilt only when one of the three numbers changes. Title and Shape list it as a
 * memo dependency, so a fresh object on each render would rebuild their rows each time.
 */
function useFrameSize() {
  const width = useProject((project) => project.width);
  const height = useProject((project) => project.height);
  const fps = useProject((project) => project.fps);
  return useMemo(() => ({ width, height, fps }), [width, height, fps]);
}

const named = (list: typeof textAnimationsIn) => list.map(({ id, name }) => [id, name] as const);

function Title({ clip }: { readonly clip: KivoClip }) {
  const size = useFrameSize();
  const editor = useKivo();
  const plain = useClipSource(clip.id);
  const rows = useMemo(() => titleRows(size, named(textAnimationsIn), named(textAnimationsOut)), [size]);
  // Serves the animation rows alone; text and style rows use the plain source inside OwnRows.
  // Choosing an entrance goes through withEntrance, so the clip's in point moves as well as its
  // text.
  const animation = useMemo(
    () =>
      withSpecial(plain, editor, {
        "text:animIn": (project, animIn) =>
          updateClip(project, clip.id, (now) => withEntrance(now, { animIn: String(animIn) })),
        "text:animInLen": (project, frames) =>
          updateClip(project, clip.id, (now) => {
            // While comesIn holds for the text, only the length changes and a trimmed clip keeps
            // its in point. Otherwise the number counts as choosing an entrance anew, and in goes
            // back to 0.
            const animInLen = Number(frames);
            return comesIn(now.text!)
              ? { ...now, text: { ...now.text!, animInLen } }
              : withEntrance(now, { animInLen });
          }),
      }),
    [editor, plain, clip.id],
  );
  return (
    <>
      <PanelSection title="Text">
        <Words id={clip.id} part="text" text={clip.text!.text} lines={3} />
        <OwnRows id={clip.id} rows={rows.text} />
      </PanelSection>
      <PanelSection title="Colour & style">
        <OwnRows id={clip.id} rows={rows.style} />
      </PanelSection>
      <PanelSection title="Text animation">
        <Rows rows={rows.animation} source={animation} />
        <p className="vm3-hint">Typewriter pairs nicely with Sounds → Typing.</p>
      </PanelSection>
    </>
  );
}

/** Behind a cut the way in may be over, or have no length left: a new one is to be seen. */
function withEntrance(clip: KivoClip, chosen: Partial<TextContent>): KivoClip {
  const text = clip.text!;
  // A stored length of 0 counts as missing here, so the default replaces it. What was chosen is
  // spread last and wins: with 0 stored, choosing just an animation gives the default length,
  // while choosing a length of 20 gives 20.
  const animInLen = text.animInLen || defaultText().animInLen;
  return { ...clip, in: 0, text: { ...text, animInLen, ...chosen } };
}

interface WordsProps {
  readonly id: string;
  readonly part: "text" | "title3d";
  readonly text: string;
  readonly lines: number;
}

/** What is typed without a pause is one step. */
function Words({ id, part, text, lines }: WordsProps) {
  const { change, state } = useKivo();
  const area = useRef<HTMLTextAreaElement>(null);
  const isCalled = useEditorState(({ typesInto }) => typesInto === id);
  // Serves a request once: focus the area, select its text so that typing replaces it, then clear
  // typesInto. If that stayed set, the area would grab the focus again whenever it mounts anew.
  useEffect(() => {
    if (!isCalled) return;
    area.current!.focus();
    area.current!.select();
    state.patch({ typesInto: null });
  }, [isCalled, state]);
  // Each keystroke also renames the clip after its words. The last argument is the same for all
  // typing in one clip, which is what lets the keystrokes join into one step. The cast is needed
  // because TypeScript cannot tie the computed key to the type of its part.
  const write = (next: string) =>
    change(
      (project) =>
        updateClip(
          project,
          id,
          (clip) => ({ ...clip, name: nameOfWords(next), [part]: { ...clip[part], text: next } }) as KivoClip,
        ),
      "Edit",
      `c:${id}:text`,
    );
  return (
    <textarea
      ref={area}
      className="kv-words"
      aria-label="Text"
      rows={lines}
      value={text}
      onChange={({ currentTarget }) => write(currentTarget.value)}
      onKeyDown={leaveByKey}
    />
  );
}

function Shape({ clip }: { readonly clip: KivoClip }) {
  const size = useFrameSize();
  const rows = useMemo(() => shapeRows(size), [size]);
  return (
    <>
      <Sections id={clip.id} parts={[["Shape", rows.shape]]} />
      <PanelSection title="Line effects">
        <OwnRows id={clip.id} rows={rows.lines} />
        <p className="vm3-hint">
          Draw on and off are in frames. Strokes draw along their path; fills fade in with them.
        </p>
      </PanelSection>
    </>
  );
}

function Particles({ clip }: { readonly clip: KivoClip }) {
  const editor = useKivo();
  const plain = useClipSource(clip.id);
  // The burst switch works with true and false, while the emitter stores a number. Writing turns
  // on into 1 and off into 0, and the reader in the last argument reports on for exactly 1.
  const source = useMemo(
    () =>
      withSpecial(
        plain,
        editor,
        {
          "particles:preset": (project, preset) =>
            updateClip(project, clip.id, (now) => withPreset(now, preset as ParticlePreset)),
          "emitter:burst": (project, on) =>
            updateClip(project, clip.id, (now) => withEmitter(now, { burst: on ? 1 : 0 })),
        },
        { "emitter:burst": () => plain.read("emitter:burst") === 1 },
      ),
    [editor, plain, clip.id],
  );
  const edit = (work: (now: KivoClip) => KivoClip) =>
    editor.change((project) => updateClip(project, clip.id, work), "Edit");
  // Math.random stays below 1, so the seed is a whole number from 0 to 9998. Preset, colours and
  // emitter are kept.
  const shuffle = () =>
    edit((now) => ({
      ...now,
      particles: { ...now.particles!, seed: Math.floor(Math.random() * 9999) },
    }));
  // The other particle settings stay as they are. Once the clip has an emitter, this button goes
  // away and the emitter rows take its place.
  const free = () =>
    edit((now) => ({
      ...now,
      particles: { ...now.particles!, preset: "custom", emitter: createEmitter() },
    }));
  return (
    <PanelSection title="Particles">
      <Rows rows={particleRows} source={source} />
      <div className="vm3-row">
        <Button kind="quiet" icon="sparkle" onClick={shuffle}>
          Shuffle
        </Button>
        {!clip.particles!.emitter && (
          <Button kind="quiet" onClick={free}>
            Switch to the full emitter
          </Button>
        )}
      </div>
      {clip.particles!.emitter && (
        <>
          <h4>Emitter</h4>
          <Rows rows={emitterRows} source={source} />
          <p className="vm3-hint">
            Particles are worked out from time, not simulated — scrub backwards, loop or speed up and they
            stay exact. Give the clip 3D depth and the camera flies through them.
          </p>
        </>
      )}
    </PanelSection>
  );
}

/**
 * Expects a clip that already has an emitter, which holds for the rows drawn under the Emitter
 * heading.
 */
const withEmitter = (clip: KivoClip, patch: object): KivoClip => ({
  ...clip,
  particles: { ...clip.particles!, emitter: { ...clip.particles!.emitter!, ...patch } },
});

/** Speed, size, drift and seed stay; kinds without an emitter also keep amount and colours. */
function withPreset(clip: KivoClip, preset: ParticlePreset): KivoClip {
  // The old emitter is taken out first, so it cannot linger under a preset that has none. If the
  // defaults of the new preset bring an emitter, their amount and colours override the kept ones;
  // if not, the spread of undefined adds nothing.
  const { emitter: _, ...kept } = clip.particles!;
  const { emitter, count, color, color2 } = defaultParticles(preset);
  return {
    ...clip,
    particles: { ...kept, preset, ...(emitter && { emitter, count, color, color2 }) },
  };
}
