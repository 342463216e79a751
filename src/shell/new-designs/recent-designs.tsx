/*
 * Shows recent designs as a row of buttons, or a hint with a button to open one when there are
 * none. It holds no state: the order is that of `recent`, and a click hands the entry's path to
 * the caller. The path is also the React key, so no two entries may share one.
 */
import { shortDay } from "../../base/date-and-time.ts";
import { fileNameOf } from "../../base/file-names.ts";
import type { RecentEntry } from "../../bridge/records.ts";
import { Button, Icon } from "../../kit/index.ts";

interface RecentDesignsProps {
  readonly recent: readonly RecentEntry[];
  readonly onOpen: (path: string) => void;
  readonly onSearch: () => void;
}

export function RecentDesigns({ recent, onOpen, onSearch }: RecentDesignsProps) {
  if (!recent.length) {
    return (
      <div className="vd-no-recent">
        <Icon name="history" size={28} />
        <b>Designs you save show up here.</b>
        <Button icon="folder" onClick={onSearch}>
          Open…
        </Button>
      </div>
    );
  }
  // An absent title gives way to the file name, but an empty one stays, because of `??`. An empty
  // `thumb` does fall back to the icon.
  return (
    <div className="vd-recent" data-arrows>
      {recent.map(({ path, title, thumb, openedAt }) => (
        <button type="button" key={path} title={path} onClick={() => onOpen(path)}>
          {thumb ? <img src={thumb} alt="" /> : <Icon name="image" size={64} />}
          <i className="line" />
          <b>{title ?? fileNameOf(path)}</b>
          {openedAt !== undefined && <small>{shortDay.format(openedAt)}</small>}
        </button>
      ))}
    </div>
  );
}
