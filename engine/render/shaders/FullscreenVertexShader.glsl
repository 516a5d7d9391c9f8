void main() { gl_Position = vec4(mix(-1., 3., gl_VertexID == 1), mix(-1., 3., gl_VertexID == 2), 0, 1); }
