/** Everything about the selected clip */
export function ClipInspector() {
  return <section aria-label="Clip" />;
}
