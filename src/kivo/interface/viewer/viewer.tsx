/*
 * Shows either one media item in the source monitor or the whole film with its stage and
 * transport, depending on `sourceMedia` in the shared editor state. Patching that field to null
 * brings the film back, whether the button in the header does it or the effect that notices the
 * item has left the project. The film's header also writes the preview quality straight to the
 * shared player.
 */
import { useEffect, useState } from "react";
import { createStore } from "../../../base/store.ts";
import { Button, Icon, IconButton, Select } from "../../../kit/index.ts";
import type { PlayerStats, PreviewQuality } from "../../engine/player/player.ts";
import type { MediaItem } from "../../model/records/media.ts";
import { CommandButton } from "../commands/command-button.tsx";
import { cinema } from "../commands/playback.ts";
import { useEditorState, useKivo, useProject } from "../editor/context.ts";
import { SourceMonitor } from "./source/source-monitor.tsx";
import { Stage } from "./stage.tsx";
import { Transport } from "./transport.tsx";
import "./viewer.css";

interface ViewerProps {
  /** Beside the tools that grade: the film alone, without the handles that move clips */
  readonly compact?: boolean;
}

/** The film as it stands at the playhead, or one of its files before it is in the film */
export function Viewer({ compact = false }: ViewerProps) {
  // Compact mode reads null, so the film shows even while a source is selected, and that selection
  // stays untouched for the full viewer.
  const id = useEditorState((state) => (compact ? null : state.sourceMedia));
  const source = useProject((project) => project.media.find((item) => item.id === id));
  const { state } = useKivo();
  // A null id means nothing is selected, which is different from an id whose item no longer
  // exists.
  const isGone = id !== null && !source;
  // State is patched after rendering, not during it. The film already shows in that first pass,
  // since `source` is undefined.
  useEffect(() => {
    if (isGone) state.patch({ sourceMedia: null });
  }, [state, isGone]);
  return (
    <section className="kv-viewer" aria-label="Picture">
      {source ? <Source media={source} /> : <Film compact={compact} />}
    </section>
  );
}

function Source({ media }: { readonly media: MediaItem }) {
  const { state } = useKivo();
  return (
    <>
      <header>
        <Icon name="film" size={14} />
        <b>Source · {media.name}</b>
        <Button kind="quiet" icon="back" onClick={() => state.patch({ sourceMedia: null })}>
          Back to timeline
        </Button>
      </header>
      <SourceMonitor key={media.id} media={media} />
    </>
  );
}

const qualities: readonly { readonly value: PreviewQuality; readonly label: string }[] = [
  { value: "auto", label: "Auto quality" },
  { value: "full", label: "Full" },
  { value: "half", label: "Half" },
  { value: "quarter", label: "Quarter" },
];

const atRest: PlayerStats = { ms: 0, scale: 1, fps: 0 };

function Film({ compact }: { readonly compact: boolean }) {
  const { player } = useKivo();
  const name = useProject((project) => project.name);
  // The initialiser runs once per mount, so `Stage` gets the same store on each render.
  const [stats] = useState(() => createStore(atRest));
  // Read from the player at mount only; a later change made elsewhere won't show in this select.
  const [quality, setQuality] = useState(player.quality);
  const [safe, setSafe] = useState(false);
  return (
    <>
      <header>
        <Icon name="edit" size={14} />
        <b>{name}</b>
        <Select
          label="Playback quality"
          title="Playback quality"
          value={quality}
          options={qualities}
          onChange={(next) => {
            // Assigning to the player doesn't re-render React, so the choice is also kept in local
            // state. The new quality is set before `invalidate` is called.
            player.quality = next;
            player.invalidate();
            setQuality(next);
          }}
        />
        <IconButton
          small
          icon="safe"
          label="Title & action safe"
          active={safe}
          onClick={() => setSafe(!safe)}
        />
        <CommandButton icon="expand" command={cinema} />
      </header>
      <Stage compact={compact} safe={safe} stats={stats} />
      <Transport />
    </>
  );
}
