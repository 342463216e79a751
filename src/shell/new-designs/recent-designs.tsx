import type { RecentEntry } from "../../bridge/records.ts";
import { Button, Icon } from "../../kit/index.ts";

interface RecentDesignsProps {
  readonly recent: readonly RecentEntry[];
  readonly onOpen: (path: string) => void;
  readonly onSearch: () => void;
}

const day = new Intl.DateTimeFormat(undefined, { month: "short", day: "numeric" });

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
  return (
    <div className="vd-recent" data-arrows>
      {recent.map(({ path, title, thumb, openedAt }) => (
        <button type="button" key={path} title={path} onClick={() => onOpen(path)}>
          {thumb ? <img src={thumb} alt="" /> : <Icon name="image" size={64} />}
          <i className="line" />
          <b>{title ?? path.replace(/^.*[\\/]/, "")}</b>
          {openedAt !== undefined && <small>{day.format(openedAt)}</small>}
        </button>
      ))}
    </div>
  );
}
