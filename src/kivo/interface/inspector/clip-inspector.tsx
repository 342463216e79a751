/*
 * Shows what the current selection calls for: a transition, the tabs of one clip, or the settings
 * of the film. Shown makes that choice from the editor's state and the project, and ClipTabs then
 * looks up in the tables which tabs the clip's kind offers and draws the body of the active one.
 * Changes to the film are left to those bodies; all that is written here is the remembered tab in
 * the editor's state.
 */
import { type ComponentType, type ReactNode, useRef } from "react";
import { Icon, type IconName, Tabs, useFinishBeforePress } from "../../../kit/index.ts";
import { transitionById } from "../../model/catalogs/transitions.ts";
import type { ClipKind, KivoClip } from "../../model/records/clip.ts";
import { formatTimecode } from "../../model/timecode.ts";
import { isOpen, openClips } from "../commands/reach.ts";
import { useEditorState, useKivo, useProject, useSelectedClip } from "../editor/context.ts";
import { leadingClip, selectedClips } from "../editor/selection.ts";
import { PartGuard } from "../frame/part-guard.tsx";
import { ProjectSettings } from "./project-settings.tsx";
import { AudioTab } from "./tabs/audio-tab.tsx";
import { ContentTab } from "./tabs/content-tab.tsx";
import { EffectsTab } from "./tabs/effects-tab.tsx";
import { KeyTab } from "./tabs/key-tab.tsx";
import { MasksTab } from "./tabs/masks-tab.tsx";
import { MotionTab } from "./tabs/motion-tab.tsx";
import { VideoTab } from "./tabs/video-tab.tsx";
import { TransitionInspector } from "./transition-inspector.tsx";
import "../editor/clip-hues.css";
import "./clip-inspector.css";

interface InspectorTab {
  icon(clip: KivoClip): IconName;
  readonly Body: ComponentType<{ readonly clip: KivoClip }>;
  label(clip: KivoClip): string;
  /**
   * Zero, an empty text and undefined all mean no badge, since ClipTabs draws only what is truthy.
   */
  badge?(clip: KivoClip): number | string | undefined;
}

const contentNames: Partial<Record<ClipKind, string>> = {
  text: "Text",
  shape: "Shape",
  solid: "Colour",
  particles: "Particles",
  title3d: "3D",
};

/** Where the word for it differs from its id */
const kindNames: Partial<Record<ClipKind, string>> = { title3d: "3D title" };

/**
 * "satisfies" checks each entry but keeps the exact ids, from which TabID is made. Since the
 * entries keep their narrow types too, ClipTabs widens one to InspectorTab before it asks for a
 * badge that may not be there.
 */
const tabs = {
  content: { icon: () => "text", Body: ContentTab, label: ({ kind }) => contentNames[kind] ?? "Content" },
  video: {
    icon: ({ kind }) => (kind === "camera" ? "cube" : "film"),
    Body: VideoTab,
    label: ({ kind }) => (kind === "camera" ? "Camera" : "Video"),
  },
  motion: { icon: () => "sparkle", Body: MotionTab, label: () => "Motion" },
  effects: {
    icon: () => "fx",
    Body: EffectsTab,
    label: () => "Effects",
    badge: (clip) => clip.effects.length,
  },
  key: {
    icon: () => "key",
    Body: KeyTab,
    label: () => "Key",
    badge: (clip) => (clip.key?.enabled ? "•" : ""),
  },
  masks: { icon: () => "mask", Body: MasksTab, label: () => "Masks", badge: (clip) => clip.masks.length },
  audio: { icon: () => "speaker", Body: AudioTab, label: () => "Audio" },
} as const satisfies Readonly<Record<string, InspectorTab>>;

type TabID = keyof typeof tabs;

const generated: readonly TabID[] = ["content", "video", "motion", "effects", "masks"];
const filmed: readonly TabID[] = ["video", "motion", "effects", "key", "masks"];
/**
 * The first id of a list is the one shown when the remembered tab is not offered, so the order
 * matters and no list may be empty. A new kind of clip does not compile until it has a list.
 */
const tabsOf: Readonly<Record<ClipKind, readonly TabID[]>> = {
  text: generated,
  shape: generated,
  solid: generated,
  particles: generated,
  title3d: generated,
  video: filmed,
  image: filmed,
  adjustment: ["video", "motion", "effects", "masks"],
  null: ["video", "motion"],
  camera: ["video", "motion"],
  audio: ["audio"],
};

/** Everything about the selected transition or clip; without one, the film itself */
export function ClipInspector() {
  const element = useRef<HTMLElement>(null);
  // Ends typing in a field before a press elsewhere does its work. Otherwise the press could
  // select another clip while the typed number is still unwritten.
  useFinishBeforePress(element);
  return (
    <section className="kv-inspector" aria-label="Inspector" ref={element}>
      <PartGuard name="The inspector">
        <Shown />
      </PartGuard>
    </section>
  );
}

/**
 * A transition goes before clips, and clips before the project. All hooks stand above the first
 * return, because React needs the same ones in the same order on each render.
 */
function Shown() {
  const chosen = useEditorState((state) => state.selectedTransition);
  // The chosen id is that of the clip the transition leads into. If that clip is gone or has lost
  // its transition, nothing is found and the selected clips are shown instead.
  const cut = useProject((project) => project.clips.find(({ id, transIn }) => id === chosen && transIn));
  const selection = useEditorState((state) => state.selection);
  const selected = useProject((project) => selectedClips(project, selection).length);
  // Among several clips an open one is preferred, so that the controls can be used; if none is
  // open, a locked one is still shown, with its notice.
  const first = useProject(
    (project) =>
      leadingClip({ ...project, clips: openClips(project) }, selection) ?? leadingClip(project, selection),
  );
  const one = useSelectedClip();
  const name = useProject((project) => project.name);
  const fps = useProject((project) => project.fps);
  if (cut)
    return (
      <InspectorFrame title="Transition" sub={transitionById(cut.transIn!.type).name} kind="transition">
        <TransitionInspector clip={cut} />
      </InspectorFrame>
    );
  const clip = one ?? first;
  if (!clip)
    return (
      <InspectorFrame title={name} sub="Project settings" kind="project">
        <ProjectSettings />
      </InspectorFrame>
    );
  return (
    <InspectorFrame
      title={one ? clip.name : `${selected} clips`}
      sub={`${kindNames[clip.kind] ?? clip.kind} · ${formatTimecode(clip.length, fps)}`}
      kind={clip.kind}
    >
      {!one && (
        <p className="kv-edits-one">
          Motion presets go to all, other changes only to <b>{clip.name}</b>
        </p>
      )}
      <ClipTabs clip={clip} />
    </InspectorFrame>
  );
}

interface InspectorFrameProps {
  readonly title: string;
  readonly sub?: string;
  /** Gives its colour to the swatch */
  readonly kind?: string;
  readonly children: ReactNode;
}

/**
 * The kind becomes a class name of the swatch, which is why "transition" and "project" are passed
 * as well as the kinds of clips.
 */
const InspectorFrame = ({ title, sub, kind = "", children }: InspectorFrameProps) => (
  <>
    <header>
      <i className={`kv-clip-colour ${kind}`} />
      <b>{title}</b>
      {sub && <small>{sub}</small>}
    </header>
    {children}
  </>
);

/** A tab that another clip lacks is remembered for the next that has it. */
function ClipTabs({ clip }: { readonly clip: KivoClip }) {
  const { state } = useKivo();
  const remembered = useEditorState(({ inspectorTab }) => inspectorTab);
  const offered = tabsOf[clip.kind];
  // The fallback is not written back: with "key" remembered, a title shows "content", and the next
  // video opens on "key" again.
  const active = offered.find((id) => id === remembered) ?? offered[0]!;
  const { Body } = tabs[active];
  // Gives the track's name only when the clip is not open, so undefined stands for "can be
  // changed" and is what the checks below compare with.
  const locked = useProject((project) =>
    isOpen(project, clip) ? undefined : project.tracks.find(({ id }) => id === clip.track)?.name,
  );
  // The tabs stay outside the inert part, so a locked clip can still be looked through. The body
  // has the clip's id as its key: another clip gets new elements, and nothing half typed or
  // scrolled carries over.
  return (
    <>
      {locked !== undefined && (
        <p className="kv-edits-one">
          Track <b>{locked}</b> is locked. Unlock it to change this clip
        </p>
      )}
      <Tabs
        label="What to change"
        value={active}
        options={offered.map((id) => {
          const { icon, label, badge }: InspectorTab = tabs[id];
          const count = badge?.(clip);
          return {
            value: id,
            label: (
              <>
                <Icon name={icon(clip)} size={14} />
                {label(clip)}
                {count ? <em>{count}</em> : null}
              </>
            ),
          };
        })}
        onChange={(id) => state.patch({ inspectorTab: id })}
      />
      <div className="kv-inspector-body vm3-scroller" key={clip.id}>
        <div inert={locked !== undefined}>
          <Body clip={clip} />
        </div>
      </div>
    </>
  );
}
