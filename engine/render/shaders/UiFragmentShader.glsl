uniform sampler2D page0;
uniform sampler2D page1;
uniform sampler2D page2;
uniform sampler2D page3;

void main() {
    KEEP(at.x >= clip.x && at.y >= clip.y && at.x <= clip.z && at.y <= clip.w);
    vec4 found;
    if (page == 1.)
        found = textureLod(page1, texel, 0.);
    else if (page == 2.)
        found = textureLod(page2, texel, 0.);
    else if (page == 3.)
        found = textureLod(page3, texel, 0.);
    else
        found = textureLod(page0, texel, 0.);
    if (page < 4.)  // the shared pages have premultiplied alpha
        found = vec4(vec3(found) / max(found.w, .001), found.w);
    result = Effect(found * color, at);
}
