/*
 * Builds the templates for bullets, throwing stars, rays and the impulse wave. The methods put the
 * component that drives the thing on the topmost object, give it references to its renderer,
 * trail, line or sparks, and return it, ready to be pooled by a weapon. Ribbon supplies the
 * material for trails, here and in other effects.
 */
using Pavuro.Client.Items;

namespace Pavuro.Content;

/// <summary>Bullets and rays.</summary>
static class Projectiles
{
    internal static Bullet Bullet(Color trail, params ReadOnlySpan<Part> parts) => Bullet(trail, MeshBuilder.Join(parts));

    /// <summary>Flies backwards, because bullets are rotated towards the shooter.</summary>
    static Bullet Bullet(Color trail, Mesh mesh)
    {
        // The trail takes 80% of the mesh's width, but at least 0.12 so that thin bullets stay
        // visible: a mesh 0.34 wide gets 0.272, one 0.1 wide gets 0.12 instead of 0.08.
        var tail = new TrailRenderer { SharedMaterial = Ribbon(trail), Lifetime = 0.2f,
            StartWidth = MathF.Max(0.12f, mesh.Bounds.Size.X * 0.8f), Spacing = 0.3f };
        var shot = MeshBuilder.Object("Bullet", mesh).With(tail);
        return shot.Add(new Bullet { Model = shot.Get<MeshRenderer>(), Trail = tail });
    }

    /// <summary>Flies flat, and sticks in walls.</summary>
    internal static BulletThrowingStar Star(Color trail, float fall, params Part[] parts)
    {
        var tail = new TrailRenderer { SharedMaterial = Ribbon(trail), Lifetime = 0.2f, StartWidth = 0.3f, Spacing = 0.3f };
        var whirr = new AudioSource { Clip = Assets.Sound("items/throw"), PlaysOnStart = false, SpatialBlend = 1, Volume = 0.3f,
            Pitch = 1.6f, MinDistance = 1, MaxDistance = 15 };
        // Pitching the parts by 90 degrees lays the star flat. The model is a child, so it can
        // spin without turning the trail's object.
        var model = MeshBuilder.Object("Model", Array.ConvertAll(parts, part => part.Turn(pitch: 90)));
        model.Get<MeshRenderer>()!.SharedMaterial = new(MeshBuilder.FadedShader);
        var star = new BulletThrowingStar { Model = model.Get<MeshRenderer>()!, Trail = tail, Whirr = whirr, Fall = fall };
        _ = new SceneObject("Star") { Components = { star, tail, whirr }, Children = { model } };
        return star;
    }

    /// <summary>From the muzzle to the hit, which throws sparks.</summary>
    internal static RailRay Ray(Color color, float width = 0.22f)
    {
        // The line starts with two points, one for either end of the ray.
        var (line, sparks) =
            (new LineRenderer { SharedMaterial = Kit.Glow("beam", Color.White), Points = [default, default], Width = width },
                Effects.Sparks("spark", color, count: 16, speed: 6, size: 0.08f));
        var ray = new RailRay { Line = line, Sparks = sparks };
        _ = new SceneObject("Ray") { Components = { ray, line }, Children = { new SceneObject("Sparks") { Components = { sparks } } } };
        return ray;
    }

    /// <summary>One unit long and wide, opening forward.</summary>
    internal static ImpulseRay Wave()
    {
        // Four rings from back to front, growing from scale 0.4 to 1, moving from 0.1 to 1 and
        // fading from full opacity to 0.4. Scaling comes before the translation, so the distances
        // are not scaled too.
        var rings = Enumerable.Range(0, 4).Select(i => (Shapes.Quad(new(-1, -1, 0), Vector3.UnitY * 2, Vector3.UnitX * 2),
            Matrix4x4.CreateScale(0.4f + 0.2f * i) * Matrix4x4.CreateTranslation(0, 0, 0.1f + 0.3f * i),
            Color.White.WithAlpha(1 - 0.2f * i))).ToArray();
        var wave = new MeshRenderer { SharedMaterial = Kit.Glow("ring", Color.White), Shadows = ShadowMode.Off };
        var ray = new ImpulseRay { Wave = wave };
        _ = new SceneObject("Wave") { Components = { ray, new MeshFilter { Mesh = Shapes.Join(rings) }, wave } };
        return ray;
    }

    internal static Material Ribbon(Color color) => new("Particle") { MainTexture = Assets.Texture("effects/trail"), Color = color };
}
