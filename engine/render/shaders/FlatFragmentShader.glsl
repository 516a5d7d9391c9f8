uniform sampler2D picture;

void main() { result = texture(picture, texel) * color; }
