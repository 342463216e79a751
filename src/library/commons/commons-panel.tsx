import { type CSSProperties, useState } from "react";
import { counted } from "../../base/counted.ts";
import { clamp } from "../../base/maths.ts";
import { licences } from "../../design/licences.ts";
import { Button, Icon, SegmentedControl, TextField, useSlice } from "../../kit/index.ts";
import { LicenceBadge } from "../../panels/licences/licences.tsx";
import { account } from "../../service/account.ts";
import { plimsaApi } from "../../service/api/plimsa-api.ts";
import type { CommonsItem, CommonsKind } from "../../service/api/records.ts";
import { ServiceFailure } from "../service-failure.tsx";
import { CommonsItemDialog } from "./commons-item.tsx";
import { type CommonsLook, type CommonsView, useCommons } from "./use-commons.ts";
import "../library-panel.css";
import "./commons-panel.css";

/** What users of the studio give to each other: to search, to use with its credit, and to look after one's own. */
export function CommonsPanel() {
  const [look, setLook] = useState<CommonsLook>({ view: "browse", kind: "asset", licence: null, search: "" });
  const change = (patch: Partial<CommonsLook>) => setLook((old) => ({ ...old, ...patch }));
  const commons = useCommons(look, () => change({ view: "browse" }));
  const [openID, setOpenID] = useState<string | null>(null);
  const allowance = useSlice(account, (state) => state.commons);
  const { items, cursor, moderates, loading, failure } = commons;
  const { view } = look;
  const open = items.find(({ id }) => id === openID);
  return (
    <section className="vm3-commons" aria-label="Commons">
      <div className="filters">
        <header>
          <SegmentedControl<CommonsView>
            label="Commons view"
            value={view}
            options={[
              { value: "browse", label: "Browse" },
              { value: "mine", label: "Shared by me" },
              ...(moderates ? ([{ value: "held", label: "Held" }] as const) : []),
            ]}
            onChange={(next) => change({ view: next })}
          />
          {view === "mine" && allowance && (
            <small>
              {allowance.published} of {allowance.limit} shared
            </small>
          )}
        </header>
        {view === "browse" && (
          <SegmentedControl<CommonsKind>
            label="Kind"
            value={look.kind}
            options={[
              { value: "asset", label: "Art & elements" },
              { value: "brush", label: "Brushes" },
              { value: "template", label: "Templates" },
            ]}
            onChange={(kind) => change({ kind })}
          />
        )}
        <TextField
          icon="search"
          label="Search the Commons"
          placeholder="Search the Commons"
          value={look.search}
          onChange={(search) => change({ search })}
        />
        <div className="licences" data-arrows role="group" aria-label="Licence">
          {[{ code: null, short: "Any licence" }, ...licences].map(({ code, short }) => (
            <button
              type="button"
              key={short}
              aria-pressed={code === look.licence}
              onClick={() => change({ licence: code })}
            >
              {short}
            </button>
          ))}
        </div>
      </div>
      <div className="vm3-scroller">
        {failure && (
          <ServiceFailure
            title="The Commons is out of reach"
            failure={failure}
            onRetry={() => void commons.load()}
          />
        )}
        {!failure && !loading && !items.length && <Nothing own={view === "mine"} />}
        {loading && !items.length && <p>Loading the Commons…</p>}
        <div className="cards" data-arrows>
          {items.map((item) => (
            <Card key={item.id} item={item} onOpen={() => setOpenID(item.id)} />
          ))}
        </div>
        {cursor && (
          <Button disabled={loading} onClick={() => void commons.load(cursor)}>
            {loading ? "Loading…" : "Load more"}
          </Button>
        )}
      </div>
      {open && (
        <CommonsItemDialog
          item={open}
          moderates={moderates}
          held={view === "held"}
          onChange={(next) => commons.replace(open.id, next)}
          // What was begun here may end when another one is open.
          onClose={() => setOpenID((now) => (now === open.id ? null : now))}
        />
      )}
    </section>
  );
}

const Nothing = ({ own }: { readonly own: boolean }) => (
  <div className="note">
    <Icon name="share" size={24} />
    <b>{own ? "You haven't shared anything yet" : "Nothing here yet"}</b>
    <p>
      {own
        ? "Select some art (or nothing, for the whole artboard) and choose Share to Commons."
        : "Be the first: share a sticker, a frame or a whole template."}
    </p>
  </div>
);

/** Wider or higher ones are cut. */
const shapeOf = ({ width, height }: CommonsItem) => clamp(width / height || 1, 0.5, 2);

function Card({ item, onOpen }: { readonly item: CommonsItem; readonly onOpen: () => void }) {
  const { id, title, creator, uses, licence, status, held } = item;
  const live = status === "live";
  return (
    <button type="button" className={live ? "" : "hidden"} onClick={onOpen}>
      <img
        src={plimsaApi.vembleCommonsPreviewURL(id)}
        crossOrigin="use-credentials"
        alt=""
        loading="lazy"
        decoding="async"
        draggable={false}
        style={{ "--ratio": shapeOf(item) } as CSSProperties}
      />
      <b>{title}</b>
      <small>
        @{creator.handle || "artist"} · {counted(uses, "use")}
      </small>
      <span>
        <LicenceBadge code={licence} />
        {!live && <small>{held ? "Held for review" : "Hidden"}</small>}
      </span>
    </button>
  );
}
