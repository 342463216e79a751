/** Right, then clockwise on screen; the opposite of a direction is four further. */
export const directions = [
  [1, 0],
  [1, 1],
  [0, 1],
  [-1, 1],
  [-1, 0],
  [-1, -1],
  [0, -1],
  [1, -1],
] as const;

const free = 0;
const source = 1;
const sink = 2;
/** In place of the direction in which a pixel's parent lies */
const terminal = 8;
const none = -1;

const mostPaths = 2e7;

/**
 * Cuts a picture in two where that costs least, by the search of Boykov and Kolmogorov with a tree from either side.
 * `capacities`: what it costs to part a pixel from its neighbour in each direction, eight a pixel, 0 beyond the picture.
 * The answer is called with how much more each pixel belongs to the source than to the sink, and gives 1 for the
 * pixels on the source's side. What has flowed in one call holds for the next, which so has little left to do.
 */
export function createMinimumCut(w: number, h: number, capacities: Float32Array) {
  const count = w * h;
  // A row and a pixel on either side of all tables: a neighbour beyond the edge is then one without capacity.
  const margin = w + 1;
  const size = count + 2 * margin;
  const residual = new Float32Array(size * 8);
  residual.set(capacities, margin * 8);
  const asked = new Float64Array(size);
  const toTerminal = new Float64Array(size);
  const tree = new Uint8Array(size);
  const parent = new Int8Array(size);
  const distance = new Int32Array(size);
  const stamp = new Int32Array(size);
  const queue = new Int32Array(count + 1);
  const queued = new Uint8Array(size);
  const offsets = Int32Array.from(directions, ([dx, dy]) => dy * w + dx);
  let first = 0;
  let end = 0;
  let clock = 0;
  let orphans = new Int32Array(1024);
  let orphanCount = 0;

  const activate = (pixel: number): void => {
    if (queued[pixel]) return;
    queued[pixel] = 1;
    queue[end] = pixel;
    end = end === count ? 0 : end + 1;
  };
  const orphan = (pixel: number): void => {
    parent[pixel] = none;
    if (orphanCount === orphans.length) {
      const longer = new Int32Array(orphans.length * 2);
      longer.set(orphans);
      orphans = longer;
    }
    orphans[orphanCount++] = pixel;
  };

  /** The two ends of the bridge between the trees, and its edge from the source's side */
  let bridgeSource = 0;
  let bridgeSink = 0;
  let bridge = 0;

  const grow = (): boolean => {
    while (first !== end) {
      const pixel = queue[first];
      const own = tree[pixel];
      for (let k = 0; k < 8 && own !== free; k++) {
        const next = pixel + offsets[k];
        const there = pixel * 8 + k;
        const back = next * 8 + ((k + 4) & 7);
        if (!((own === source ? residual[there] : residual[back]) > 0)) continue;
        const other = tree[next];
        if (other === free) {
          tree[next] = own;
          parent[next] = (k + 4) & 7;
          distance[next] = distance[pixel] + 1;
          stamp[next] = stamp[pixel];
          activate(next);
        } else if (other !== own) {
          [bridgeSource, bridgeSink, bridge] = own === source ? [pixel, next, there] : [next, pixel, back];
          return true;
        }
      }
      queued[pixel] = 0;
      first = first === count ? 0 : first + 1;
    }
    return false;
  };

  /** The edge between a pixel and its parent, in the direction in which the flow runs */
  const edgeToParent = (pixel: number, side: number): number => {
    const k = parent[pixel];
    return side === source ? (pixel + offsets[k]) * 8 + ((k + 4) & 7) : pixel * 8 + k;
  };
  const reverse = (edge: number): number => ((edge >> 3) + offsets[edge & 7]) * 8 + (((edge & 7) + 4) & 7);

  const bottleneck = (from: number, side: number, least: number): number => {
    let pixel = from;
    let narrowest = least;
    while (parent[pixel] !== terminal) {
      const room = residual[edgeToParent(pixel, side)];
      if (room < narrowest) narrowest = room;
      pixel += offsets[parent[pixel]];
    }
    const room = side === source ? toTerminal[pixel] : -toTerminal[pixel];
    return Math.min(room, narrowest);
  };
  const push = (from: number, side: number, amount: number): void => {
    let pixel = from;
    while (parent[pixel] !== terminal) {
      const edge = edgeToParent(pixel, side);
      const next = pixel + offsets[parent[pixel]];
      residual[edge] -= amount;
      residual[reverse(edge)] += amount;
      if (!(residual[edge] > 0)) orphan(pixel);
      pixel = next;
    }
    toTerminal[pixel] += side === source ? -amount : amount;
    if (!((side === source ? toTerminal[pixel] : -toTerminal[pixel]) > 0)) orphan(pixel);
  };

  /** Steps from a pixel to its terminal; 0 when its tree has lost it */
  const stepsToRoot = (from: number): number => {
    let pixel = from;
    let steps = 0;
    for (;;) {
      if (stamp[pixel] === clock) return steps + distance[pixel];
      steps++;
      const up = parent[pixel];
      if (up === terminal) {
        stamp[pixel] = clock;
        distance[pixel] = 1;
        return steps;
      }
      if (up === none) return 0;
      pixel += offsets[up];
    }
  };

  const adopt = (pixel: number): void => {
    const own = tree[pixel];
    const rest = toTerminal[pixel];
    if (own === source ? rest > 0 : rest < 0) {
      parent[pixel] = terminal;
      stamp[pixel] = clock;
      distance[pixel] = 1;
      return;
    }
    const canFeed = (next: number, k: number): boolean =>
      tree[next] === own &&
      (own === source ? residual[next * 8 + ((k + 4) & 7)] : residual[pixel * 8 + k]) > 0;
    let best = none;
    let least = 0x7fffffff;
    for (let k = 0; k < 8; k++) {
      const next = pixel + offsets[k];
      if (!canFeed(next, k)) continue;
      let steps = stepsToRoot(next);
      if (!steps || steps >= least) continue;
      best = k;
      least = steps;
      for (let on = next; stamp[on] !== clock; on += offsets[parent[on]]) {
        stamp[on] = clock;
        distance[on] = steps--;
      }
    }
    if (best !== none) {
      parent[pixel] = best;
      stamp[pixel] = clock;
      distance[pixel] = least + 1;
      return;
    }
    for (let k = 0; k < 8; k++) {
      const next = pixel + offsets[k];
      if (tree[next] !== own) continue;
      if (canFeed(next, k)) activate(next);
      if (parent[next] === ((k + 4) & 7)) orphan(next);
    }
    tree[pixel] = free;
  };

  return function cut(terminals: Float64Array): Uint8Array<ArrayBuffer> {
    tree.fill(free);
    parent.fill(none);
    distance.fill(0);
    stamp.fill(0);
    queued.fill(0);
    first = end = clock = 0;
    for (let i = 0; i < count; i++) {
      const pixel = margin + i;
      toTerminal[pixel] += terminals[i] - asked[pixel];
      asked[pixel] = terminals[i];
      if (!toTerminal[pixel]) continue;
      tree[pixel] = toTerminal[pixel] > 0 ? source : sink;
      parent[pixel] = terminal;
      activate(pixel);
    }
    for (let path = 0; path < mostPaths && grow(); path++) {
      clock++;
      const amount = bottleneck(bridgeSink, sink, bottleneck(bridgeSource, source, residual[bridge]));
      residual[bridge] -= amount;
      residual[reverse(bridge)] += amount;
      push(bridgeSource, source, amount);
      push(bridgeSink, sink, amount);
      while (orphanCount) adopt(orphans[--orphanCount]);
    }
    return Uint8Array.from(tree.subarray(margin, margin + count), (side) => (side === source ? 1 : 0));
  };
}
