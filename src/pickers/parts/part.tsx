import type { ReactNode } from "react";
import "./parts.css";

/** Some controls of an editor under a small heading. */
export function Part({ title, children }: { readonly title: string; readonly children: ReactNode }) {
  return (
    <section className="vm3-part" aria-label={title}>
      <h3>{title}</h3>
      {children}
    </section>
  );
}
