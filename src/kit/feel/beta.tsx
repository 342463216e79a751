import "./beta.css";

/** Stands behind the name of what is still young. */
export const Beta = ({ early = false }: { readonly early?: boolean }) => (
  <small
    className="vm3-beta"
    title="An early build — things may change, and we'd love to hear what you think (Help › Report a problem)."
  >
    {early ? "Early build" : "Beta"}
  </small>
);
