// The part of a figure that is hidden by obstacles, with a light outline.
uniform sampler2D picture;
uniform vec2 pictureCorner;  // in the window, in pixels
uniform vec2 pixelSize;      // of a window pixel in the picture

void main() {
    vec2 at = (vec2(gl_FragCoord) - pictureCorner) * pixelSize, outline = pixelSize * 2.;
    vec4 own = texture(picture, at);
    float around = texture(picture, at + vec2(outline.x, 0)).w + texture(picture, at - vec2(outline.x, 0)).w +
                   texture(picture, at + vec2(0, outline.y)).w + texture(picture, at - vec2(0, outline.y)).w;
    vec3 colour = vec3(own) / max(own.w, .01);
    result = vec4(mix(vec3(1), colour, own.w), mix(min(around, 1.) * .9, .85, own.w));
}
