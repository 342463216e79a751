/*
 * Draws the start page, from which a project is begun, restored or opened. Kept and recent
 * projects come live from the session, while frame sizes, templates and features are fixed lists.
 * Each choice is handed to the session, its doors or a file command, and nothing here waits for
 * the outcome: once the session has an editor, the parent can show the shell in place of this
 * page. The smaller components below only draw what they are given and call back.
 */
import { type CSSProperties, type ReactNode, useState } from "react";
import { dateAndTime, shortDay } from "../../../base/date-and-time.ts";
import { keysText } from "../../../base/platform.ts";
import { Beta, Button, Icon, type IconName, useSlice } from "../../../kit/index.ts";
import { DirectorCrabIcon } from "../../../kit/mascots/director-crab.tsx";
import { createProject, frameSizePresets } from "../../model/records/project.ts";
import { PROJECT_TEMPLATES, type StarterProject } from "../../model/templates/starters.ts";
import { newProject, openProject } from "../commands/file-menu.ts";
import type { KeptProject } from "../project/kept-projects.ts";
import type { RecentProject } from "../project/recent-projects.ts";
import type { KivoSession } from "../project/session.ts";
import "./landing-screen.css";

/** How many recent projects show */
const shownRecent = 9;
/** Pixels of the longer side of a frame's outline */
const outline = 46;

export function LandingScreen({ session }: { readonly session: KivoSession }) {
  // Both lists are subscribed to, so a banner goes once its project has left the session's list.
  const recent = useSlice(session.recent, (list) => list);
  const kept = useSlice(session.kept, (list) => list);
  // One primary button at a time: with kept projects, New project turns plain and the first
  // banner's Restore stands out instead.
  return (
    <main className="kv-start-page">
      <header>
        <DirectorCrabIcon size={150} />
        <div>
          <h1>
            Vemble's Kivo <Beta />
          </h1>
          <p>
            Cut, colour, sound and motion in one calm room. Real timelines, node grading, a proper mixer and
            titles that move — fast on any laptop.
          </p>
          <small>
            Early build — things may still change. Tell us what you think from{" "}
            <button type="button" onClick={session.doors.report}>
              Help › Report a problem
            </button>
            .
          </small>
          <div className="vm3-row">
            <Button
              kind={kept.length ? "plain" : "primary"}
              icon="plus"
              onClick={() => void newProject.run(session)}
            >
              New project <kbd>{keysText(newProject.shortcut!)}</kbd>
            </Button>
            <Button icon="folder" onClick={() => void openProject.run(session)}>
              Open project… <kbd>{keysText(openProject.shortcut!)}</kbd>
            </Button>
          </div>
        </div>
      </header>
      {kept.map((project, place) => (
        <KeptBanner key={project.id} project={project} session={session} isNewest={place === 0} />
      ))}
      <Shelf title="Start at any size" className="frames">
        {frameSizePresets.map(({ id, label, width, height, note }) => (
          <button
            type="button"
            key={id}
            onClick={() =>
              void session.start(createProject(`Untitled ${label.split(" ")[0]}`, width, height, 30))
            }
          >
            <i style={outlineOf(width, height)} />
            <b>{label}</b>
            <small>{[`${width} × ${height}`, note].filter(Boolean).join(" · ")}</small>
          </button>
        ))}
      </Shelf>
      <Shelf title="Templates" className="starters">
        {PROJECT_TEMPLATES.map((template) => (
          <Starter
            key={template.id}
            template={template}
            onStart={() => void session.start(template.build())}
          />
        ))}
      </Shelf>
      {recent.length > 0 && (
        <Shelf title="Recent projects" className="projects">
          {recent.slice(0, shownRecent).map((entry) => (
            <RecentEntry key={entry.path} entry={entry} onOpen={() => void session.doors.open(entry.path)} />
          ))}
        </Shelf>
      )}
      <Shelf title="In the room" className="features">
        {features.map(([icon, title, text]) => (
          <div key={title}>
            <Icon name={icon} size={20} />
            <b>{title}</b>
            <p>{text}</p>
          </div>
        ))}
      </Shelf>
    </main>
  );
}

interface KeptBannerProps {
  readonly project: KeptProject;
  readonly session: KivoSession;
  /**
   * True for the first banner alone; its Restore is the primary button, the others are plain.
   */
  readonly isNewest: boolean;
}

/**
 * Discarding and restoring are both left to the session. The banner holds no state and stays until
 * the list of kept projects changes.
 */
const KeptBanner = ({ project, session, isNewest }: KeptBannerProps) => (
  <aside className="kept">
    <Icon name="history" size={18} />
    <p>
      <b>Kivo kept “{project.name}” safe</b>
      <small>It closed before you saved · {dateAndTime.format(project.modified)}</small>
    </p>
    <Button onClick={() => void session.discardKept(project)}>Discard</Button>
    <Button kind={isNewest ? "primary" : "plain"} onClick={() => void session.restore(project)}>
      Restore
    </Button>
  </aside>
);

interface ShelfProps {
  readonly title: string;
  readonly className: string;
  /**
   * What stands under the title, wrapped in a div that carries the class name, so that each shelf
   * can lay out its own items.
   */
  readonly children: ReactNode;
}

const Shelf = ({ title, className, children }: ShelfProps) => (
  <section>
    <h2>{title}</h2>
    <div className={className}>{children}</div>
  </section>
);

/**
 * Scales a frame so that its longer side fills the outline and its shape is kept. For 1920 × 1080
 * the scale is 46 / 1920, which gives 46 × 26 pixels; upright, 1080 × 1920 gives 26 × 46. At least
 * one side must be above zero, or the division yields no usable number.
 */
function outlineOf(width: number, height: number): CSSProperties {
  const scale = outline / Math.max(width, height);
  return { width: Math.round(width * scale), height: Math.round(height * scale) };
}

interface StarterProps {
  readonly template: StarterProject;
  /**
   * Builds the template anew at the click, so the project that opens is not the one built for the
   * tile.
   */
  readonly onStart: () => void;
}

/**
 * The name shows twice: on the tile, in the look of the template's title, and below it as a plain
 * label.
 */
function Starter({ template, onStart }: StarterProps) {
  const { name, note, size } = template;
  // Kept in state because tileOf builds a whole project just to find a font. It is worked out once
  // per mount, which suits a fixed list keyed by template id; a changed template prop would not
  // alter the tile.
  const [tile] = useState(() => tileOf(template));
  return (
    <button type="button" onClick={onStart}>
      <span style={tile}>{name}</span>
      <b>{name}</b>
      <small>
        {note} · {size.join(" × ")}
      </small>
    </button>
  );
}

/** Set as the template's own title is */
function tileOf({ accent, build }: StarterProject): CSSProperties {
  // The first clip in list order that has text sets the font. A template without one leaves title
  // undefined.
  const title = build().clips.find(({ text }) => text)?.text;
  // Spreading undefined adds nothing, so without a title the tile keeps the font of the style
  // sheet. The cast is needed because CSSProperties doesn't know custom properties such as --glow.
  return {
    "--glow": accent,
    ...(title && { fontFamily: title.font, fontWeight: title.weight }),
  } as CSSProperties;
}

interface RecentEntryProps {
  readonly entry: RecentProject;
  readonly onOpen: () => void;
}

/**
 * An entry without a size shows its day alone: filter removes the gap before join, so no dot is
 * left hanging. The full path appears as the tooltip, which tells apart projects of the same name.
 */
const RecentEntry = ({ entry: { path, name, modified, size }, onOpen }: RecentEntryProps) => (
  <button type="button" title={path} onClick={onOpen}>
    <Icon name="film" size={16} />
    <b>{name}</b>
    <small>{[shortDay.format(modified), size].filter(Boolean).join(" · ")}</small>
  </button>
);

/**
 * Each entry is icon, title and text, in the order in which they are shown. The title also serves
 * as the React key, so no two may be alike.
 */
const features: readonly (readonly [icon: IconName, title: string, text: string])[] = [
  [
    "edit",
    "A real timeline",
    "Overwrite and insert, ripple, roll, slip, blade, linked audio, snapping, markers, J K L and a source monitor.",
  ],
  [
    "nodes",
    "Node grading",
    "Wheels, curves, hue curves, a qualifier, power windows, LUTs, log transforms, looks and scopes.",
  ],
  [
    "mixer",
    "A proper mixer",
    "EQ, gate, compressor, reverb and delay on every track, a limiter, loudness to LUFS and auto-ducking.",
  ],
  [
    "text",
    "Titles that move",
    "Typewriter, word pops, letters that rise, lines that draw themselves, particles and 3D gold.",
  ],
  [
    "key",
    "Green screen & masks",
    "Chroma and luma keys with spill removal; feathered rectangle, ellipse and pen masks that animate.",
  ],
  [
    "deliver",
    "Clean exports",
    "Frame-exact H.264, HEVC and AV1 from your original footage, plus WAV and PNG sequences.",
  ],
];
