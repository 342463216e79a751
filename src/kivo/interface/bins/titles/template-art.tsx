/*
 * Draws a small sketch of a title template from its id. Ids that begin with "lt-" share a layout
 * of two strokes, which "lt-bar" varies by a class; other ids are looked up in a table, and an id
 * that the table lacks shows the word TITLE.
 */
import type { ReactNode } from "react";
import { Icon } from "../../../../kit/index.ts";
import "./template-art.css";

/**
 * Each width is also the React key, so the widths must differ from one another.
 */
const lines = [40, 60, 30, 50].map((wide) => <i key={wide} style={{ width: wide }} />);
const pill = <b className="pill">wait…</b>;
const quotes = <em>“Aa”</em>;

const art: Readonly<Record<string, ReactNode>> = {
  typewriter: <code>Once_</code>,
  gold3d: <b className="gold">3D</b>,
  chrome3d: <b className="chrome">3D</b>,
  neon: <b className="neon">NEON</b>,
  quote: quotes,
  fadeserif: quotes,
  countdown: <b className="large">3</b>,
  subscribe: <b className="pill red">SUBSCRIBE</b>,
  credits: <span className="lines">{lines}</span>,
  callout: <Icon name="chevron" size={20} />,
  scribble: <Icon name="wave" size={20} />,
  caption: pill,
  hook: pill,
  location: <Icon name="pin" size={20} />,
};

/** What a title template is like, in a few strokes */
export function TemplateArt({ id }: { readonly id: string }) {
  return (
    <span className="kv-template-art">
      {id.startsWith("lt-") ? (
        <span className={`lower ${id === "lt-bar" ? "bar" : ""}`}>
          <i />
          <i />
        </span>
      ) : (
        (art[id] ?? <b>TITLE</b>)
      )}
    </span>
  );
}
