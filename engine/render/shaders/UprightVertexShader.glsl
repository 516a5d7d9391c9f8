// An upright sheet that faces the camera.
uniform vec3 foot, aside, upward;

void main() {
    gl_Position = camera * vec4(foot + aside * mix(-1., 3., gl_VertexID == 1) + upward * mix(0., 2., gl_VertexID == 2), 1);
}
