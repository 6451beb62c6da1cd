/*
 * Turns an AccessoryLook into a scene object tree that AccessoryLoader keeps as a template and
 * copies for each wearer. Build creates the main shape and the parts first, then hangs pictures
 * and effects on them by name, and finally adds animations and sounds to the root. AddShape
 * appends the box of each shape that has cells to a shared list, from which Build derives the
 * accessory's bounds, height and solidity. Shapes, hinges and picture positions are measured in
 * cells, and CellSize converts them to meters.
 */
using Pavuro.Cubes;

namespace Pavuro.Client.Accessories;

/// <summary>Builds an accessory from its description, a <see cref="AccessoryLook"/>.</summary>
static class AccessoryModel
{
    /// <summary>The distance in meters from which its sounds are inaudible.</summary>
    const float Earshot = 10;

    /// <summary>
    /// Suffix for the mirrored copy of a paired part, so "Wing" gets a twin called "WingLeft".
    /// AddMotions builds the same name to animate the twin, so both have to use this constant.
    /// </summary>
    const string Left = "Left";

    /// <summary>The movement of a body that stands still.</summary>
    const string Idle = AccessoryMotion.Idle;

    /// <summary>
    /// Reaches from -1 to 1 meter on each axis. It gives IsNear something to hit when an accessory
    /// has no cubes.
    /// </summary>
    static readonly Bounds aroundWearer = new(default, new(2));

    /// <summary>Creates a template.</summary>
    internal static Accessory Build(string path, AccessoryLook look)
    {
        var whole = new SceneObject(AccessoryLook.Whole);
        var bounds = new List<Bounds>();
        AddShape(whole, AccessoryShape.Read(look.Shape), default, bounds);
        foreach (var part in look.Parts)
        {
            var hinge = new Vector3(part.X, part.Y, part.Z);
            AddPart(whole, part.Name, AccessoryShape.Read(part.Shape), hinge, bounds);
            if (part.IsPaired)
                AddPart(whole, part.Name + Left, Mirror(AccessoryShape.Read(part.Shape)), hinge with { X = -hinge.X }, bounds);
        }
        // The parts have to exist by now, because Find looks them up by name. A picture must name
        // a part from look.Parts, whose hinge CreatePicture needs. The mirrored twin of a paired
        // part gets no picture.
        foreach (var picture in look.Pictures)
            whole.Find(picture.Part)!.Children.Add(CreatePicture(picture, Array.Find(look.Parts, part => part.Name == picture.Part)!));
        foreach (var effect in look.Effects)
            (effect.Part == AccessoryLook.Whole ? whole : whole.Find(effect.Part)!).Children.Add(CreateEffect(effect));

        // Aggregate without a seed throws on an empty list, so accessories without cubes take the
        // fixed box instead.
        var box = bounds.Count == 0 ? aroundWearer : bounds.Aggregate((all, next) =>
        {
            all.Encapsulate(next);
            return all;
        });
        // Path has to be the path that was requested: BodyAccessories compares it with the worn
        // item's path and destroys the copy if they differ. Top stays 0 without cubes, so that the
        // box around the wearer doesn't count as the height of a hat.
        var accessory = new Accessory { Path = path, LocalBounds = box, IsSolid = bounds.Count > 0,
            Top = bounds.Count == 0 ? 0 : box.Max.Y };
        var root = new SceneObject($"Accessory {path}") { Components = { accessory }, Children = { whole } };
        if (look.Motions.Length > 0)
            AddMotions(root, look);
        foreach (var sound in look.Sounds)
        {
            var source = new AudioSource { Clip = Assets.Sound(sound.Name), PlaysOnStart = false, SpatialBlend = 1, MinDistance = 2,
                MaxDistance = Earshot, Rolloff = Rolloff.Linear };
            root.Children.Add(
                new SceneObject("Sound") { Components = { source, new SoundOnMovement { Sound = source, Cues = sound.Cues } } });
        }
        return accessory;
    }

    /// <summary>
    /// The hinge becomes the part's own origin, so animations turn the part around it. AddShape
    /// subtracts the hinge again, which leaves the cubes where the description has them: with a
    /// hinge at X = 4, the part moves by 4 cells and its cubes by 0.5 - 4 = -3.5, together 0.5.
    /// </summary>
    static void AddPart(SceneObject whole, string name, Dictionary<IntVector, CubeCell> cells, Vector3 hinge, List<Bounds> bounds)
    {
        var part = new SceneObject(name) { Transform = { LocalPosition = hinge * AccessoryShape.CellSize } };
        AddShape(part, cells, hinge, bounds);
        whole.Children.Add(part);
    }

    static void AddShape(SceneObject part, Dictionary<IntVector, CubeCell> cells, Vector3 origin, List<Bounds> bounds)
    {
        // Adds no box, so an accessory made only of effects or pictures ends up as not solid. The
        // part object itself remains as a parent for them.
        if (cells.Count == 0)
            return;
        const float Size = AccessoryShape.CellSize;
        // In cube models, the centers of cells are at integer positions.
        var middle = new Vector3(0.5f);
        var (grid, first) = CellMeshes.Place(cells);
        var mesh = CellMeshes.Create("Accessory", grid, first, Size);
        part.Children.Add(new SceneObject("Cubes")
        {
            Transform = { LocalPosition = (middle - origin) * Size, LocalScale = new(Size) },
            Components = { new MeshFilter { Mesh = mesh },
                new MeshRenderer { SharedMaterial = MaterialLoader.Current!.CubeModelMaterial },
                new WornCubes { Cells = grid, First = first } },
        });
        // Leaves out the origin, because the boxes of all parts must share the accessory's space
        // to be combined.
        bounds.Add(new((mesh.Bounds.Center + middle) * Size, mesh.Bounds.Size * Size));
    }

    /// <summary>
    /// Cell x fills the space from x to x + 1, so its mirror image is -1 - x: cell 0 becomes -1 and
    /// cell 3 becomes -4. A hinge is a point and not a cell, so Build just negates its X.
    /// </summary>
    static Dictionary<IntVector, CubeCell> Mirror(Dictionary<IntVector, CubeCell> cells) =>
        cells.ToDictionary(cell => new IntVector(-1 - (int)cell.Key.X, cell.Key.Y, cell.Key.Z), cell => CubeShapes.Mirror(cell.Value));

    static SceneObject CreatePicture(AccessoryPicture picture, AccessoryPart part)
    {
        const float Size = AccessoryShape.CellSize;
        // The material is created for this picture alone, so its colour and crop don't affect
        // others. With shadows off, Accessory.Show hides the picture completely when only the
        // shadow should be visible.
        var renderer = new MeshRenderer
        {
            SharedMaterial = new(picture.Glows ? "Glow" : "LitCutout") { MainTexture = Assets.Texture($"effects/{picture.Picture}"),
                Color = picture.Colour }, Shadows = ShadowMode.Off,
        };
        // Crops the texture slightly, so that an edge that fades out doesn't wrap around.
        if (picture.Columns == 1)
        {
            // Shows the range from 0.03 to 0.03 + 0.94 = 0.97 of the texture's width.
            renderer.SharedMaterial!.SetTextureScale(new(0.94f, 1));
            renderer.SharedMaterial.SetTextureOffset(new(0.03f, 0));
        }
        var shown = new SceneObject("Picture")
        {
            Transform =
            {
                LocalPosition = new Vector3(picture.X - part.X, picture.Y - part.Y, picture.Z - part.Z) * Size,
                LocalAngles = new(0, picture.Turned, 0),
                LocalScale = new(picture.Width * Size, picture.Height * Size, 1),
            },
            Components = { new MeshFilter { Mesh = Shapes.Card }, renderer },
        };
        if (picture.Strip.Length > 0)
            shown.Components.Add(new PictureStrip { Renderer = renderer, Columns = picture.Columns, Changes = picture.Strip,
                Frames = picture.Frames, Movement = picture.When });
        return shown;
    }

    static SceneObject CreateEffect(AccessoryEffect effect)
    {
        // An effect with cues neither loops nor plays on start, because ParticlesOnMovement
        // controls it. Life and Speed are upper limits: a Life of 2 gives lifetimes from 1.5 to 2
        // seconds.
        var particles = new ParticleSystem
        {
            SharedMaterial = new("Particle") { MainTexture = Assets.Texture($"effects/{effect.Picture}") }, StartColor = effect.Colour,
            Rate = effect.Rate, Bursts = effect.Burst > 0 ? [new(0, effect.Burst)] : [], Duration = effect.Seconds,
            Loops = effect.Cues.Length == 0, PlaysOnStart = effect.Cues.Length == 0,
            Lifetime = new(effect.Life * 0.75f, effect.Life), Speed = new(effect.Speed * 0.5f, effect.Speed),
            Size = new(effect.Smallest, effect.Largest), Gravity = effect.Gravity,
            Direction = Vector3.UnitY, Angle = 15, Radius = effect.Radius, RandomDirection = effect.Spreads ? 1 : 0, IsLocal = effect.Stays,
            Turn = new(0, 360), TurnSpeed = new(-60, 60),
            AlphaOverLife = Curve.Smooth((0, 0), (0.12f, 1), (0.7f, 0.9f), (1, 0)), MaxParticles = 60,
        };
        var flying = new SceneObject("Effect") { Transform = { LocalPosition = new(0, effect.Height, effect.Forward) },
            Components = { particles } };
        // At most one of these components is added, and cues take precedence over a trail, and a
        // trail over differing rates. With equal rates, the particle system needs no help.
        if (effect.Cues.Length > 0)
            flying.Components.Add(new ParticlesOnMovement { Particles = particles, Cues = effect.Cues });
        else if (effect.Trails)
            flying.Components.Add(new ParticleTrail { Particles = particles });
        else if (effect.Rate != effect.MovingRate)
            flying.Components.Add(new ParticleRate { Particles = particles, Standing = effect.Rate, Moving = effect.MovingRate });
        return flying;
    }

    /// <summary>
    /// Names each clip after its movement, because AccessoryMotion looks clips up by that name. It
    /// falls back to Idle for unknown movements and relies on finding it, so an Idle clip is added
    /// if the description has none.
    /// </summary>
    static void AddMotions(SceneObject root, AccessoryLook look)
    {
        var player = new AnimationPlayer { Clips = [.. look.Motions.Select(Clip)] };
        // A clip without tracks returns all parts to their original poses.
        if (!look.Motions.Any(motion => motion.When == Idle))
            player.Clips = [.. player.Clips, new(Idle, 0.2f)];
        root.Components.Add(player);
        root.Components.Add(new AccessoryMotion { Player = player, Motions = look.Motions });

        AnimationClip Clip(AccessoryAnimation motion)
        {
            var clip = new AnimationClip(motion.When, motion.Seconds, motion.Loops);
            foreach (var track in motion.Tracks)
            {
                var way = Enum.Parse<Channel>(track.Way);
                // Keys are a flat list of times and values: 0, 0, 1, 90 becomes (0, 0) and (1,
                // 90). The list needs an even length, or reading the last pair throws.
                var keys = track.Keys.Chunk(2).Select(key => (key[0], key[1])).ToArray();
                clip.Add(track.Part, way, CurveOf(keys));
                // The twin moves as a mirror image. Reflecting left and right reverses X, yaw and
                // roll, so a yaw key (1, 30) becomes (1, -30), while the other channels keep their
                // values.
                if (Array.Find(look.Parts, part => part.Name == track.Part) is { IsPaired: true })
                    clip.Add(track.Part + Left, way,
                        CurveOf(way is Channel.X or Channel.Yaw or Channel.Roll ? [.. keys.Select(key => (key.Item1, -key.Item2))] : keys));
            }
            return clip;
        }

        // Curves with two keys are linear, so that simple rotations have a constant speed.
        static Curve CurveOf((float, float)[] keys) => keys.Length == 2 ? Curve.Linear(keys) : Curve.Smooth(keys);
    }
}
