/*
 * Asks which groups of edits go from one photo to the others. The ticks live in the sheet alone
 * until Sync hands them to onSync; Cancel hands over nothing. Copying the edits is left to the
 * caller.
 */
import { useState } from "react";
import { counted } from "../../base/counted.ts";
import { Button, CheckBox, Modal } from "../../kit/index.ts";
import { developSyncGroups, type SyncGroupID } from "../../photo/edits/sync-groups.ts";

interface SyncSheetProps {
  readonly others: number;
  readonly onSync: (groups: readonly SyncGroupID[]) => void;
  readonly onClose: () => void;
}

/** Which of this photo's edits the other selected photos get */
export function SyncSheet({ others, onSync, onClose }: SyncSheetProps) {
  // The groups marked `on` start out ticked. Later ticks go to the end, so the ids follow the
  // order of ticking, not that of developSyncGroups, unless "Tick all" sets them anew.
  const [ticked, setTicked] = useState<readonly SyncGroupID[]>(() =>
    developSyncGroups.flatMap(({ id, on }) => (on ? id : [])),
  );
  return (
    <Modal
      title={`Sync to ${counted(others, "photo")}`}
      eyebrow="Sync settings"
      className="vm3-question"
      onClose={onClose}
    >
      <p>
        Copy these parts of this photo’s edits. Anything you leave unticked stays as it is on the other
        photos.
      </p>
      {developSyncGroups.map(({ id, label }) => (
        <CheckBox
          key={id}
          label={label}
          checked={ticked.includes(id)}
          onChange={(on) => setTicked(on ? [...ticked, id] : ticked.filter((other) => other !== id))}
        />
      ))}
      <div className="vm3-chips">
        <Button kind="quiet" onClick={() => setTicked(developSyncGroups.map(({ id }) => id))}>
          Tick all
        </Button>
        <Button kind="quiet" onClick={() => setTicked([])}>
          Untick all
        </Button>
      </div>
      <footer>
        <span />
        <Button onClick={onClose}>Cancel</Button>
        <Button
          kind="primary"
          disabled={!ticked.length}
          onClick={() => {
            // The sheet closes right after handing over the groups: it waits for no result.
            onSync(ticked);
            onClose();
          }}
        >
          Sync
        </Button>
      </footer>
    </Modal>
  );
}
