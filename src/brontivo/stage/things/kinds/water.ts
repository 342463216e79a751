/*
 * Draws water and lava as a flat sheet whose waves, flow and colours are worked out on the
 * graphics card. One vertex shader moves the surface for both styles, and the style picks the
 * fragment shader. Water gets a second, flat sheet at the far plane, which shares the first one's
 * uniforms. The only thing that changes after the build is the time, which tick writes into the
 * holder that both materials read.
 */
import { CircleGeometry, GLSL3, Group, Mesh, PlaneGeometry, ShaderMaterial, Vector2, Vector4 } from "three";
import { clamp, radians } from "../../../../base/maths.ts";
import type { Water } from "../../../model/records/index.ts";
import { airCode, noiseCode } from "../../air/air-shader.ts";
import { layers } from "../../layers.ts";
import { behindCode } from "../../picture/behind.ts";
import { mirrorCode } from "../../picture/mirror.ts";
import { outputCode } from "../../picture/outputs.ts";
import { colourFromHex } from "../../surface/colours.ts";
import type { Kind } from "../thing.ts";

/**
 * Waves are worked out from the place in the world, not in the sheet. The weights 0.5, 0.3 and 0.2
 * add up to 1, so the surface never strays further than waves.x from its rest. vHeight keeps the
 * bare wave, from -1 to 1, for the foam; `away` is the depth along the view, not the distance to
 * the eye.
 */
const vertexShader = /* glsl */ `
out vec3 vPlace;
out float away, vHeight;
uniform float time;
uniform vec4 waves;
uniform vec2 drift;
void main() {
  vec4 place = modelMatrix * vec4(position, 1.0);
  vec2 p = place.xz + drift * time;
  // Three waves that cross
  float h = 0.5 * sin(dot(p, vec2(0.8, 0.6)) * waves.y + time * waves.z) + 0.3 * sin(dot(p, vec2(-0.3, 0.95)) * 1.7 * waves.y + time * 1.3 * waves.z) + 0.2 * sin(dot(p, vec2(0.97, -0.24)) * 2.9 * waves.y + time * 1.9 * waves.z);
  place.y += h * waves.x;
  vHeight = h;
  vPlace = place.xyz;
  vec4 seen = viewMatrix * place;
  away = -seen.z;
  gl_Position = projectionMatrix * seen;
}`;

/**
 * Both fragment shaders begin with this, so its uniforms must suit lava as well as water. `slope`
 * measures how the noise rises over a step of 0.35 along each axis, which the water uses to tilt
 * its normal.
 */
const head = /* glsl */ `
precision highp float;
in vec3 vPlace;
in float away, vHeight;
uniform float time;
uniform vec4 waves, look;
uniform vec2 drift;
uniform vec3 shallow, deep, skyLight, sunLight, sunTo;
${airCode}
${noiseCode}
${behindCode}
${mirrorCode}
out vec4 drawn;
vec2 slope(vec2 p) {
  float e = 0.35;
  float a = softChance(p), b = softChance(p + vec2(e, 0.0)), c = softChance(p + vec2(0.0, e));
  return vec2(b - a, c - a) / e;
}`;

/**
 * behind() and `away` are depths along the view, so l / away stretches their difference to the
 * length of the eye's path; v.y then turns that into depth below the surface. In the clearest
 * water look.x is 0.12, and a path of 2 lets exp(-0.24), about 0.79, through. The mirror grows
 * from 0.03 when seen straight on to 1 at a grazing angle. The last smoothstep fades everything
 * out where the water is shallower than 0.02, so that the shore has no hard edge.
 */
const waterShader = /* glsl */ `
${head}
void main() {
  vec3 to = cameraPosition - vPlace;
  float l = length(to);
  vec3 v = to / l;
  vec2 p = vPlace.xz + drift * time;
  float near = 1.0 / (1.0 + l * 0.06);
  vec2 s = slope(p * (0.9 + waves.y) + time * waves.z * 0.35) + 0.6 * slope(p * (2.6 + 2.0 * waves.y) - time * waves.z * 0.5) * near;
  vec3 n = normalize(vec3(-s.x * look.w, 1.0, -s.y * look.w));
  // How much water the eye looks through, and how far below the surface its bed lies
  float through = max(0.0, behind() - away) * l / away;
  float under = through * max(v.y, 0.05);
  float clear = exp(-through * look.x);
  float facing = max(dot(n, v), 0.0);
  float mirror = 0.03 + 0.97 * pow(1.0 - facing, 5.0);
  vec3 light = skyLight + sunLight * (0.25 + 0.5 * max(sunTo.y, 0.0));
  vec3 body = mix(deep, shallow, exp(-under * 0.9) * 0.8 + 0.2 * clear) * light;
  vec3 r = reflect(-v, n);
  r.y = abs(r.y);
  vec3 far = mirrored_(vPlace, n, airColour(r));
  vec3 h = normalize(v + sunTo);
  float glint = pow(max(dot(n, h), 0.0), 380.0) * 9.0 * step(0.0, sunTo.y);
  // Foam on crests and along the shore
  float speck = softChance(p * 5.0 + time * 0.3) * 0.6 + softChance(p * 13.0 - time * 0.2) * 0.4;
  float shore = smoothstep(0.22, 0.0, under + 0.12 * speck);
  float foam = look.y * max(shore * 0.85, smoothstep(0.62, 1.0, vHeight + 0.35 * speck) * step(0.05, waves.x)) * smoothstep(0.25, 0.6, speck);
  vec3 c = mix(body, far, mirror) + sunLight * glint;
  float a = max(1.0 - clear, mirror);
  c = mix(c, vec3(0.95, 0.98, 1.0) * light, foam * 0.8);
  a = max(a, foam * 0.8) * smoothstep(0.0, 0.02, under);
  vec4 air = airBefore(vPlace);
  drawn = vec4(mix(c, air.rgb, air.a), a);
}`;

/**
 * One noise bends the place where the next two are read, which breaks up any straight drift.
 * Plates are dark at 1 and glow towards 0, and a bright seam runs where `plate` is within 0.12 of
 * 0.25. The 0.2 added to the speed keeps the pattern creeping in still lava, and the alpha is 1
 * throughout.
 */
const lavaShader = /* glsl */ `
${head}
void main() {
  vec2 p = vPlace.xz + drift * time;
  float t = time * (waves.z + 0.2) * 0.12;
  float bend = softChance(p * 0.7 + t);
  float a = softChance(p * 1.3 + bend * 2.0 + t), b = softChance(p * 3.1 - bend + t * 1.7);
  // Dark plates with light between them
  float plate = smoothstep(0.35, 0.62, a * 0.65 + b * 0.35);
  float heat = 1.0 - plate;
  vec3 c = mix(deep * 0.25, shallow * look.z, heat * heat) + shallow * look.z * 0.8 * smoothstep(0.12, 0.0, abs(plate - 0.25));
  vec4 air = airBefore(vPlace);
  drawn = vec4(mix(c, air.rgb, air.a), 1.0);
}`;

/** At the far plane, so that it only shows where nothing else stands */
const depthsVertexShader = /* glsl */ `
out vec3 vPlace;
void main() {
  vec4 place = modelMatrix * vec4(position, 1.0);
  vPlace = place.xyz;
  gl_Position = (projectionMatrix * viewMatrix * place).xyww;
}`;

/**
 * Light and mirror follow the same formulas as in the water shader, with a level surface in place
 * of the waves, so that both sheets agree in tone.
 */
const depthsShader = /* glsl */ `
precision highp float;
${outputCode}
in vec3 vPlace;
uniform vec3 deep, skyLight, sunLight, sunTo;
${airCode}
void main() {
  vec3 v = normalize(cameraPosition - vPlace);
  vec3 light = skyLight + sunLight * (0.25 + 0.5 * max(sunTo.y, 0.0));
  float mirror = 0.03 + 0.97 * pow(1.0 - max(v.y, 0.0), 5.0);
  vec3 c = mix(deep * light, airColour(reflect(-v, vec3(0.0, 1.0, 0.0))), mirror);
  vec4 air = airBefore(vPlace);
  steady = vec4(mix(c, air.rgb, air.a), 0.0);
  firelit = flashlit = vec4(0.0, 0.0, 0.0, 1.0);
}`;

/** Waves finer than a cell are only light and shade. */
function surfaceOf({ shape, width, length, waveHeight }: Water) {
  // Waves from 0.03 up need points to move: 1.2 cells for each unit of the longer side, but 12 at
  // least and 64 at most. A side of 20 gets 24 cells, one of 5 gets 12 and one of 60 gets 64.
  const cells = waveHeight < 0.03 ? 1 : Math.round(clamp(1.2 * Math.max(width, length), 12, 64));
  if (shape === "rectangle") return new PlaneGeometry(width, length, cells, cells).rotateX(-Math.PI / 2);
  // The disc is 1 across, so scaling by width and length gives an ellipse of just that size.
  const disc = new CircleGeometry(0.5, 48).rotateX(-Math.PI / 2);
  return disc.scale(width, 1, length);
}

export const waterKind: Kind<"water"> = {
  key: (water) => JSON.stringify(water),
  build(water, _object, _scene, { materials }) {
    const time = { value: 0 };
    const lava = water.style === "lava";
    const angle = radians(water.flowAngle);
    // The drift is added to the place where the pattern is read, so the pattern itself moves the
    // opposite way; hence the minus signs below. At angle 0, flow 0.5 and speed 1 it travels 1
    // unit towards +z in each unit of time.
    const going = water.flow * water.speed * 2;
    // The spreads copy references to the shared uniform holders, so a new value in one of them
    // reaches this material without a rebuild. Murkiness rises with the square of what clarity
    // lacks: 0.12 at clarity 1, 0.92 at 0.5 and 3.32 at 0. Glow below 0.3 counts as 0.3.
    const material = new ShaderMaterial({
      glslVersion: GLSL3,
      transparent: !lava,
      depthWrite: true,
      vertexShader,
      fragmentShader: lava ? lavaShader : waterShader,
      uniforms: {
        ...materials.air,
        ...materials.light,
        ...materials.behind,
        ...materials.mirror,
        time,
        /** Height, closeness, speed */
        waves: {
          value: new Vector4(water.waveHeight, 0.35 + 1.85 * water.choppiness, 2.5 * water.speed + 0.3, 0),
        },
        drift: { value: new Vector2(-Math.sin(angle) * going, -Math.cos(angle) * going) },
        shallow: { value: colourFromHex(water.shallowHex) },
        deep: { value: colourFromHex(water.deepHex) },
        /** How murky it is, foam, glow, roughness of the mirror */
        look: {
          value: new Vector4(
            0.12 + 3.2 * (1 - water.clarity) ** 2,
            water.foam,
            0.7 + 1.1 * Math.max(0.3, water.glow),
            0.04 + 0.22 * Math.min(1, water.waveHeight * 2 + 0.25 * water.choppiness),
          ),
        },
      },
    });
    const mesh = new Mesh(surfaceOf(water), material);
    // `set` also takes the mesh off the default layer, so only cameras that have the moving layer
    // on draw it. The flat sheet below stays on the default layer.
    mesh.layers.set(layers.moving);
    mesh.renderOrder = -5;
    // Edges in the kept picture are mixed with what is behind them there. Without a ground that would be the sky.
    const depths = new Mesh(
      surfaceOf({ ...water, waveHeight: 0 }),
      new ShaderMaterial({
        glslVersion: GLSL3,
        depthWrite: false,
        vertexShader: depthsVertexShader,
        fragmentShader: depthsShader,
        uniforms: material.uniforms,
      }),
    );
    // After the sky
    depths.renderOrder = 11;
    // Lava covers what is behind it and reads no mirror, so it goes without the flat sheet and
    // without mirrors.
    return {
      root: lava ? new Group().add(mesh) : new Group().add(mesh, depths),
      mirrors: !lava,
      tick(now) {
        time.value = now;
      },
      dispose() {
        // Both sheets are freed here, because the flat one is made for lava too, though it never
        // joins the root there.
        for (const part of [mesh, depths]) {
          part.geometry.dispose();
          part.material.dispose();
        }
      },
    };
  },
};
