import { useEffect, useRef, useState } from "react";
import { errorText } from "../../../../base/error-text.ts";
import { menuItems } from "../../../../commands/build-menus.ts";
import { useShortcuts } from "../../../../commands/use-command.ts";
import { MenuAt, useSlice } from "../../../../kit/index.ts";
import { TobbelMascot } from "../../../../kit/mascots/tobbel.tsx";
import { takeDrops } from "../adding/carry.ts";
import { useSceneKeys } from "../command-button.tsx";
import {
  duplicate,
  frameAll,
  frameIt,
  ground,
  hide,
  keyHere,
  lock,
  newCamera,
  remove,
  sceneCommands,
  views,
} from "../commands.ts";
import { useEditor } from "../context.ts";
import { FrameGuide } from "./frame-guide.tsx";
import { StageHints } from "./stage-hints.tsx";
import { linkStage, type StageLink } from "./stage-link.ts";
import "./stage-view.css";

export function StageView() {
  const editor = useEditor();
  const host = useRef<HTMLDivElement>(null);
  const overlay = useRef<HTMLCanvasElement>(null);
  const [link, setLink] = useState<StageLink | null>(null);
  const [complaint, setComplaint] = useState("");

  useEffect(() => {
    try {
      const made = linkStage(editor, host.current!, overlay.current!);
      const letGo = takeDrops(editor, host.current!);
      setLink(made);
      return () => {
        letGo();
        made.dispose();
      };
    } catch (error) {
      setComplaint(errorText(error, "3D couldn't start on this computer."));
    }
  }, [editor]);

  return (
    <section className="bv-stage" aria-label="Stage" ref={host}>
      <canvas className="bv-marks" ref={overlay} />
      {complaint && <NoStage why={complaint} />}
      {link && (
        <>
          <FrameGuide />
          <ViewSwitch link={link} />
          <StageHints />
          <MarkTip link={link} />
          <StageMenu link={link} />
          <LostStage link={link} />
        </>
      )}
    </section>
  );
}

function NoStage({ why }: { readonly why: string }) {
  return (
    <div className="bv-missing" role="alert">
      <TobbelMascot size={96} />
      <b>3D isn't available</b>
      <p>{why}</p>
    </div>
  );
}

function LostStage({ link }: { readonly link: StageLink }) {
  const isLost = useSlice(link.lost, (now) => now);
  return (
    isLost && (
      <NoStage why="The graphics card stopped answering. Your scene is safe, and comes back with it." />
    )
  );
}

const viewLabels = ["3D", "Front", "Side", "Top"];
const viewNames = ["persp", "front", "side", "top"];

function ViewSwitch({ link }: { readonly link: StageLink }) {
  const editor = useEditor();
  const shown = useSlice(link.view, (view) => view);
  const shortcuts = useShortcuts(sceneCommands, editor);
  const frameKeys = useSceneKeys(frameAll);
  return (
    <nav className="bv-view" aria-label="View">
      {views.map((command, place) => (
        <button
          type="button"
          key={command.label}
          title={`${command.label} (${shortcuts(command) ?? ""})`}
          aria-pressed={viewNames[place] === shown}
          onClick={() => void command.run(editor)}
        >
          {viewLabels[place]}
        </button>
      ))}
      <i />
      <button
        type="button"
        title={`Frame everything (${frameKeys ?? ""})`}
        onClick={() => void frameAll.run(editor)}
      >
        Fit
      </button>
    </nav>
  );
}

/** What the mark under the pointer does */
function MarkTip({ link }: { readonly link: StageLink }) {
  const tip = useSlice(link.tip, (now) => now);
  if (!tip) return null;
  return (
    <span className="bv-tip" style={{ left: tip.x, top: tip.y }}>
      {tip.text}
    </span>
  );
}

const onThing = [frameIt, duplicate, ground, keyHere, "divider", hide, lock, "divider", remove] as const;

function StageMenu({ link }: { readonly link: StageLink }) {
  const editor = useEditor();
  const menu = useSlice(link.menu, (now) => now);
  const shortcuts = useShortcuts(sceneCommands, editor);
  if (!menu) return null;
  return (
    <MenuAt
      anchor={menu}
      items={menuItems(menu.ref ? onThing : [newCamera], editor, shortcuts)}
      close={() => link.menu.set(null)}
    />
  );
}
