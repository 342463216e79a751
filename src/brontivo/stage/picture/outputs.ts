/** Where still things are drawn: three pictures, by the light that falls on them. Fire and lightning flicker. */
export const outputCode = /* glsl */ `
layout(location = 0) out vec4 steady;
layout(location = 1) out vec4 firelit;
layout(location = 2) out vec4 flashlit;`;
