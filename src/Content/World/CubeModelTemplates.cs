/*
 * Builds two scene objects in code: a chunk with mesh and box collider, and a rig whose own camera
 * pictures a cube. Both methods create the components first, so that the same instances sit on the
 * object and are handed to the component that uses them.
 */
using Pavuro.Cubes;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Templates for rendering cube models.</summary>
public static class CubeModelTemplates
{
    public static SceneObject Chunk()
    {
        var (filter, renderer, collider) = (new MeshFilter(), new MeshRenderer(), new BoxCollider());
        return new("CubeModelChunk")
        {
            Components = { filter, renderer, collider,
                new CubeModelChunkTemplate { MeshFilter = filter, MeshRenderer = renderer, BoxCollider = collider } },
        };
    }

    /// <summary>A cube, and the camera that renders it as an icon for buttons.</summary>
    public static SceneObject ButtonPictures()
    {
        // Turns the mask into a layer index, as a mask of 8 would give 3. The object takes the
        // index and the camera culls by the mask, so both must come from the same flag.
        int layer = BitOperations.Log2((uint)LayerFlags.Preview);
        var (filter, renderer) = (new MeshFilter(), new MeshRenderer { Shadows = ShadowMode.Off });
        var camera = new Camera
        {
            Enabled = false, CullingMask = (int)LayerFlags.Preview, Clear = CameraClear.Color, Background = Color.Clear,
            Fog = false, Shadows = false,
            OrthographicSize = 0.86f, Near = 0.1f, Far = 10,
        };
        return new("MaterialButtonTextureGenerator")
        {
            Layer = layer,
            Components = { filter, renderer,
                new MaterialButtonTextureGenerator { MeshFilter = filter, MeshRenderer = renderer, PictureCamera = camera } },
            Children =
            {
                new SceneObject("Camera")
                {
                    // The same angles turn the offset and the camera, so the two must change
                    // together to keep the cube in view from 3 units away.
                    Transform = { LocalPosition = Vector3.Transform(new(0, 0, -3), Rotations.FromAngles(30, 45, 0)),
                        LocalAngles = new(30, 45, 0) },
                    Components = { camera },
                },
            },
        };
    }
}
