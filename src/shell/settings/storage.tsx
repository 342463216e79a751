/*
 * Draws the two settings pages about disk space from figures that their parent holds. Actions go
 * to the host or the preferences first and then call the parent's `refresh`, so that the numbers
 * shown follow what was done. Until a report has come, the pages still draw, with placeholders in
 * place of paths.
 */
import { errorText } from "../../base/error-text.ts";
import { formatBytes } from "../../base/format-bytes.ts";
import { isMac } from "../../base/platform.ts";
import { desktop } from "../../bridge/desktop.ts";
import { Button, Icon, notify, PrefRow } from "../../kit/index.ts";
import { setPrefs } from "../preferences.ts";
import { shell } from "../shell.ts";
import type { StorageFigures } from "./storage-report.ts";

/**
 * In bytes: 5 × 1,073,741,824 = 5,368,709,120. Exactly that much free gives no warning, one byte
 * less does.
 */
const scarce = 5 * 2 ** 30;

/**
 * A non-empty answer from the host is the message to show; an empty one means nothing to report.
 */
async function showFolder(which: "scratch" | "userData"): Promise<void> {
  const trouble = await desktop().openFolder(which);
  if (trouble) notify(trouble, "error");
}

export function ScratchDisk({ report, refresh }: StorageFigures) {
  // Null stands for the default folder.
  const move = async (scratch: string | null) => {
    // Read before the change, so that the catch below can put it back. A preference that was never
    // set becomes null, the same value that "Use the default" passes.
    const { scratch: before = null } = shell.get().prefs;
    try {
      const { copiesMoved } = await setPrefs({ scratch });
      if (copiesMoved) notify("Scratch disk moved — safety copies came along.");
    } catch (error) {
      // A failure to put the old folder back is swallowed, or the message about the first error
      // would never appear.
      await setPrefs({ scratch: before }).catch(() => undefined);
      notify(errorText(error, "That folder can't be used."), "error");
    }
    // Runs after success and failure alike, since the folder and its free space on the page come
    // from the report and not from the preferences.
    refresh();
  };
  const choose = async () => {
    const folder = await desktop().chooseFolder("Choose a scratch disk");
    // Without a folder from the chooser nothing changes.
    if (folder) await move(folder);
  };
  return (
    <>
      <p>
        Where Vemble keeps safety copies and large temporary files. A fast drive with plenty of space keeps
        big designs quick.
      </p>
      <div className="vd-scratch">
        <Icon name="folder" size={20} />
        <div>
          <b>{report?.custom ? "Custom scratch disk" : "Vemble's own folder (default)"}</b>
          <small>{report?.scratch ?? "…"}</small>
          {report && report.free !== null && (
            <small>
              {formatBytes(report.free)} free of {formatBytes(report.total)}
            </small>
          )}
        </div>
      </div>
      {report && report.free !== null && report.free < scarce && (
        <p className="warning">Less than 5 GB free here — consider a different drive.</p>
      )}
      <footer>
        <Button kind="primary" onClick={choose}>
          Choose a folder…
        </Button>
        {report?.custom && <Button onClick={() => void move(null)}>Use the default</Button>}
        <Button kind="quiet" onClick={() => void showFolder("scratch")}>
          {isMac ? "Show in Finder" : "Show folder"}
        </Button>
      </footer>
    </>
  );
}

export function Storage({ report, ownData, refresh }: StorageFigures) {
  // The order matters: asking for the figures before the host has finished could bring back the
  // old cache size.
  const clear = async () => {
    await desktop().clearCache();
    refresh();
    notify("Web cache cleared.");
  };
  return (
    <>
      <Size
        title="Safety copies"
        bytes={report?.autosaveBytes}
        note="Unsaved work, kept until you save or close"
      />
      <Size
        title="Designs, versions, brushes & fonts"
        bytes={ownData}
        note="Saved inside Vemble on this computer"
      />
      <Size title="Web cache" bytes={report?.cacheBytes} note="Fonts, stock photos and Plimsa pictures" />
      <Size title="Vemble's data folder" bytes={report?.appBytes} note={report?.userData ?? "…"} />
      <footer>
        <Button onClick={clear}>Clear web cache</Button>
        <Button kind="quiet" onClick={() => void showFolder("userData")}>
          Show data folder
        </Button>
        <Button kind="quiet" onClick={refresh}>
          Refresh
        </Button>
      </footer>
      <small>Your .vemble files live wherever you save them — clearing caches never touches them.</small>
    </>
  );
}

interface SizeProps {
  readonly title: string;
  readonly note: string;
  /**
   * Undefined until the figure has arrived; `formatBytes` is given it as it is.
   */
  readonly bytes: number | undefined;
}

const Size = ({ title, note, bytes }: SizeProps) => (
  <PrefRow title={title} note={note}>
    <span className="size">{formatBytes(bytes)}</span>
  </PrefRow>
);
