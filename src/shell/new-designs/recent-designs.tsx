import type { RecentEntry } from "../../bridge/records.ts";
import { Icon } from "../../kit/index.ts";

interface RecentDesignsProps {
  readonly recent: readonly RecentEntry[];
  readonly onOpen: (path: string) => void;
}

const day = new Intl.DateTimeFormat(undefined, { month: "short", day: "numeric" });

export function RecentDesigns({ recent, onOpen }: RecentDesignsProps) {
  if (!recent.length) return <p>Designs you save show up here.</p>;
  return (
    <div className="vd-recent">
      {recent.map(({ path, title, thumb, openedAt }) => (
        <button type="button" key={path} title={path} onClick={() => onOpen(path)}>
          <span className="picture">
            {thumb ? <img src={thumb} alt="" /> : <Icon name="image" size={26} />}
          </span>
          <b>{title ?? path.replace(/^.*[\\/]/, "")}</b>
          {openedAt !== undefined && <small>{day.format(openedAt)}</small>}
        </button>
      ))}
    </div>
  );
}
