// Somebody's picture where other things hide him, with a light rim.
uniform sampler2D picture;
uniform vec2 begin, share;  // of the picture in the window: its corner in pixels; a pixel of the window in it

void main() {
    vec2 at = (vec2(gl_FragCoord) - begin) * share, wide = share * 2.;
    vec4 own = texture(picture, at);
    float around = texture(picture, at + vec2(wide.x, 0)).w + texture(picture, at - vec2(wide.x, 0)).w +
                   texture(picture, at + vec2(0, wide.y)).w + texture(picture, at - vec2(0, wide.y)).w;
    vec3 colour = vec3(own) / max(own.w, .01);
    result = vec4(mix(vec3(1), colour, own.w), mix(min(around, 1.) * .9, .85, own.w));
}
