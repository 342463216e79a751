/** Looks, picture, nodes, grading tools and scopes */
export function ColorPage() {
  return <main className="kv-color-page" />;
}
