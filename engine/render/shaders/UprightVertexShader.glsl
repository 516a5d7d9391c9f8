// An upright sheet that faces the camera.
uniform vec3 bottom, right, up;

void main() {
    gl_Position = camera * vec4(bottom + right * mix(-1., 3., gl_VertexID == 1) + up * mix(0., 2., gl_VertexID == 2), 1);
}
