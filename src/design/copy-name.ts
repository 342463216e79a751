/** "Slide 1 copy", then "Slide 1 copy 2", whichever of them was copied */
export function copyName(name: string, taken: readonly string[]): string {
  const stem = `${name.replace(/ copy(?: \d+)?$/, "")} copy`;
  let copy = stem;
  for (let number = 2; taken.includes(copy); number++) copy = `${stem} ${number}`;
  return copy;
}
