import { useCallback, useEffect, useState } from "react";
import { dateAndTime } from "../../../base/date-and-time.ts";
import { errorText } from "../../../base/error-text.ts";
import { desktop } from "../../../bridge/desktop.ts";
import type { SceneEntry } from "../../../bridge/records.ts";
import { Beta, Button, confirmAction, IconButton, NightSky } from "../../../kit/index.ts";
import { TobbelMascot } from "../../../kit/mascots/tobbel.tsx";
import { type Option, type StarterSet, starterSetOptions } from "../../model/records/index.ts";
import { roomPicture } from "../editor/adding/item-pictures.ts";
import type { OpenedScene } from "../editor/create-editor.ts";
import { openScenePath, openSceneText, startScene } from "./open-scene.ts";
import { QualityLine } from "./quality-line.tsx";
import "./scene-library.css";

interface SceneLibraryProps {
  readonly active: boolean;
  /** A scene is about to show. */
  readonly waits: boolean;
  readonly onOpen: (scene: OpenedScene) => void;
}

const stars = Array.from({ length: 60 }, (_, i) => ({
  size: i % 7 === 0 ? 3.2 : i % 3 === 0 ? 2.2 : 1.4,
  delay: (i % 9) * 0.6,
}));

export function SceneLibrary({ active, waits, onOpen }: SceneLibraryProps) {
  const [entries, refresh, unread] = useLibrary(active);
  const [complaint, setComplaint] = useState("");
  const host = desktop().brontivo;

  const open = async (
    work: () => Promise<OpenedScene | null>,
    fallback = "That scene couldn't be opened.",
  ) => {
    try {
      const scene = await work();
      if (scene) onOpen(scene);
    } catch (error) {
      setComplaint(errorText(error, fallback));
    }
  };
  const pick = async () => {
    const picked = await host?.openDialog();
    return picked ? openSceneText(picked.text, picked.path, entries ?? []) : null;
  };
  const remove = async ({ path, title }: SceneEntry) => {
    if (
      !(await confirmAction({
        title: `Move “${title}” to the Trash?`,
        action: "Move to the Trash",
        danger: true,
      }))
    )
      return;
    await host!
      .remove(path)
      .catch((error) => setComplaint(errorText(error, "That scene couldn't be removed.")));
    refresh();
  };

  return (
    <main className={`bv-home ${waits ? "waits" : ""}`} aria-busy={waits}>
      <NightSky stars={stars} />
      <div className="bv-shelves">
        <header>
          <TobbelMascot size={132} />
          <div>
            <h1>
              Brontivo <Beta />
            </h1>
            <p>
              Block out your scenes in 3D — pose your characters, dress the set, light it, frame the shot.
            </p>
            <small>Early build · scenes open on Brontivo for iPhone and Android too.</small>
            <div className="bv-starts">
              <Button kind="primary" icon="plus" onClick={() => onOpen(startScene())}>
                New scene
              </Button>
              <Button icon="folder" onClick={() => void open(pick, "That isn't a Brontivo scene.")}>
                Open a .bvscene…
              </Button>
              <Button kind="quiet" onClick={() => void host?.reveal()}>
                Show the folder
              </Button>
            </div>
          </div>
        </header>
        {(complaint || unread) && (
          <p className="bv-complaint" role="alert">
            {complaint || unread}
          </p>
        )}
        <section>
          <h2>Start from a set</h2>
          <div className="bv-sets">
            {starterSetOptions.slice(1).map((set) => (
              <SetCard key={set.value} set={set} onPick={(value) => onOpen(startScene(value))} />
            ))}
          </div>
        </section>
        <section>
          <h2>Your scenes {entries && entries.length > 0 && <small>{entries.length}</small>}</h2>
          {!entries && !unread && <p>Opening your library…</p>}
          {entries?.length === 0 && (
            <p>No scenes yet. Start one above — it saves itself in Documents › Brontivo.</p>
          )}
          <div className="bv-scenes">
            {entries?.map((entry) => (
              <SceneCard
                key={entry.path}
                entry={entry}
                onOpen={() => void open(() => openScenePath(entry.path))}
                onReveal={() => void host!.reveal(entry.path)}
                onRemove={() => void remove(entry)}
              />
            ))}
          </div>
        </section>
        <QualityLine />
      </div>
    </main>
  );
}

/** Read anew whenever the window or the tab comes to the front: files also come and go outside the studio. */
function useLibrary(active: boolean) {
  const [entries, setEntries] = useState<readonly SceneEntry[] | null>(null);
  const [complaint, setComplaint] = useState("");
  const refresh = useCallback(() => {
    desktop()
      .brontivo?.list()
      .then(
        (list) => {
          setEntries(list);
          setComplaint("");
        },
        (error) => setComplaint(errorText(error, "The library of scenes can't be read.")),
      );
  }, []);
  useEffect(() => {
    if (!active) return;
    refresh();
    window.addEventListener("focus", refresh);
    return () => window.removeEventListener("focus", refresh);
  }, [active, refresh]);
  return [entries, refresh, complaint] as const;
}

interface SetCardProps {
  readonly set: Option<StarterSet>;
  readonly onPick: (set: StarterSet) => void;
}

const SetCard = ({ set: { value, label }, onPick }: SetCardProps) => (
  <button type="button" onClick={() => onPick(value)}>
    <span className={`bv-room ${value}`} style={{ backgroundImage: `url(${roomPicture(value)})` }} />
    {label}
  </button>
);

interface SceneCardProps {
  readonly entry: SceneEntry;
  readonly onOpen: () => void;
  readonly onReveal: () => void;
  readonly onRemove: () => void;
}

function SceneCard({ entry: { title, thumb, modified }, onOpen, onReveal, onRemove }: SceneCardProps) {
  return (
    <article className="bv-scene">
      <button type="button" className="open" onClick={onOpen}>
        <span className="bv-shot">
          {thumb ? <img src={thumb} alt="" /> : <TobbelMascot size={64} still glasses={false} />}
        </span>
        <b>{title}</b>
        <small>{dateAndTime.format(modified)}</small>
      </button>
      <span className="tools">
        <IconButton small icon="folder" label="Show in folder" onClick={onReveal} />
        <IconButton small icon="trash" label="Move to the Trash" onClick={onRemove} />
      </span>
    </article>
  );
}
