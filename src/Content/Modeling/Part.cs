namespace Pavuro.Content;

/// <summary>One part of a <see cref="MeshBuilder"/>: a shape with color and position. Every call returns a changed copy.</summary>
/// <param name="Glow">0 for lit parts, 1 for parts that emit light.</param>
readonly record struct Part(Mesh Mesh, Color Color, Matrix4x4 Place, float Glow = 0)
{
    public Part At(float x, float y, float z = 0) => this with { Place = Place * Matrix4x4.CreateTranslation(x, y, z) };

    /// <summary>Rotates around the object's origin, so rotate first and move afterwards.</summary>
    public Part Turn(float pitch = 0, float yaw = 0, float roll = 0) =>
        this with { Place = Place * Matrix4x4.CreateFromQuaternion(Rotations.FromAngles(pitch, yaw, roll)) };

    public Part Scale(float x, float y, float z) => this with { Place = Place * Matrix4x4.CreateScale(x, y, z) };

    public Part Glowing(float glow = 1) => this with { Glow = glow };
}
