/*
 * Builds a small scene for judging light and materials: a sky, a directional sun, a camera, and a
 * ground plate with a box, a ball and a lamp on it. Build is an iterator, so nothing happens until
 * a caller enumerates it, and the sky is then set before the first object is handed out.
 */
namespace Pavuro.Content;

static class LightScene
{
    internal static IEnumerable<SceneObject> Build()
    {
        // The sky is shared static state and no scene object, so nothing that Build returns
        // carries it, and it has to be assigned here.
        Atmosphere.Sky = new Material("Sky");
        Atmosphere.Sky.SetColor("_TopColor", "#2F7FD6");
        Atmosphere.Sky.SetColor("_BottomColor", "#8FD3FF");
        Atmosphere.Sky.SetColor("_GroundColor", "#7FB2C9");
        Atmosphere.Sky.SetColor("_SunTint", "#FFF1C4");
        Atmosphere.Sky.SetFloat("_SunSize", 1);
        // The pitch of 12 degrees looks down: over the 8 units to the origin the line of sight
        // falls by about 1.7, from height 3 to 1.3, just above the box.
        yield return new SceneObject("Camera")
        {
            Transform = { LocalPosition = new(0, 3, -8), LocalAngles = new(12, 0, 0) },
            Components = { new Camera() },
        };
        yield return new SceneObject("Sun")
        {
            Transform = { LocalAngles = new(48, 40, 0) },
            Components = { new Light { Kind = LightKind.Directional, Color = "#FFF0D0" } },
        };
        yield return new SceneObject("Ground")
        {
            Transform = { LocalScale = new(40, 1, 40) },
            Components = { new MeshFilter { Mesh = Shapes.Plate }, new MeshRenderer { SharedMaterial = new("Lit") { Color = "#6BBF59" } } },
        };
        yield return new SceneObject("Box")
        {
            Transform = { LocalPosition = new(0, 0.5f, 0) },
            Components = { new MeshFilter { Mesh = Shapes.Cube }, new MeshRenderer { SharedMaterial = new("Lit") { Color = "#E0893A" } } },
        };
        yield return new SceneObject("Ball")
        {
            Transform = { LocalPosition = new(2, 0.5f, 0) },
            Components = { new MeshFilter { Mesh = Shapes.Ball }, new MeshRenderer { SharedMaterial = new("Lit") { Color = "#E04040" } } },
        };
        yield return new SceneObject("Lamp")
        {
            Transform = { LocalPosition = new(-2, 1f, 0) },
            Components = { new Light { Color = "#FFB224", Range = 5, Intensity = 2 }, new MeshFilter { Mesh = Shapes.Cone(12, 0.5f, 0.2f, 1) }, new MeshRenderer { SharedMaterial = new("Nowhere") } },
        };
    }
}
