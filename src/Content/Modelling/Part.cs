namespace Pavuro.Content;

/// <summary>One body of a <see cref="Toy"/>: a shape in a colour, at its place. Every call gives a changed copy.</summary>
/// <param name="Glow">0 for what the light falls on, 1 for what shines by itself.</param>
readonly record struct Part(Mesh Mesh, Color Color, Matrix4x4 Place, float Glow = 0)
{
    public Part At(float x, float y, float z = 0) => this with { Place = Place * Matrix4x4.CreateTranslation(x, y, z) };

    /// <summary>About the toy's origin, so turn first and place then.</summary>
    public Part Turn(float pitch = 0, float yaw = 0, float roll = 0) =>
        this with { Place = Place * Matrix4x4.CreateFromQuaternion(Rotations.FromAngles(pitch, yaw, roll)) };

    public Part Scale(float x, float y, float z) => this with { Place = Place * Matrix4x4.CreateScale(x, y, z) };

    public Part Glowing(float glow = 1) => this with { Glow = glow };
}
