/*
 * Builds the effect templates in code and stores them in the pool through Fill. Stream makes
 * continuous particles and Burst a single puff, which Once wraps in an object with a component
 * that reacts to its end. Plaque makes the boards for the star, rank and coin displays, and
 * returns their two texts so that Fill can hand them to the display component. Shield, Arrow and
 * LevelDisplay assemble one template apiece, and Force also serves callers outside this class.
 */
using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Goals;
using Pavuro.Client.Logic;
using Pavuro.Client.Progression;
using Pavuro.Client.World;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>What flies, glows and smokes, and the small signs over things that ask for something.</summary>
static class EffectTemplates
{
    /// <summary>
    /// Opacity over a particle's life, shared by Stream and Burst: from nothing to full at 15
    /// percent, then out to nothing at the end, so particles neither pop in nor vanish abruptly.
    /// </summary>
    static readonly Curve fades = Curve.Smooth((0, 0), (0.15f, 1), (1, 0));
    static readonly Shader force = Shader.Register("Shield", ShaderText.Read(typeof(EffectTemplates), "Shield"), ShaderState.Fade);

    internal static void Fill(TemplatePool pool)
    {
        pool.ParticleExplosion = TerrainEffects.Explosion();
        pool.ParticleCubeDust = TerrainEffects.CubeDust();
        pool.ParticleCubeDustDestroyed = TerrainEffects.CubeDustDestroyed();
        pool.ParticleFluffySmoke = Stream("FluffySmoke", "smoke", "#EDEDF0C0", rate: 9, size: 1.1f, rises: 1.4f, spread: 0.15f, grows: 2.2f);
        pool.PoisonParticles = Stream("Poison", "bubble", "#7CE05A", rate: 14, size: 0.28f, rises: 0.9f, spread: 0.4f, grows: 1.3f);
        // Uses Burst without Once, so this template carries no DestroyOnParticleSystemFinish. The
        // negative gravity also leaves out the spin that Burst gives to falling particles.
        pool.HealingParticles = new("Healing") { Components = { Burst("plus", "#5CF2A0", count: 12, speed: 1.2f, size: 0.3f, gravity: -1.5f) } };
        pool.CollectTheItemParticles = Once("Delivered", "star", "#FFD76A", count: 36, speed: 6, size: 0.4f, gravity: 7)
            .With(new AudioSource { Clip = Assets.Sound("world/delivered"), PlaysOnStart = false, SpatialBlend = 1, MinDistance = 5, MaxDistance = 50 });
        pool.GoldExplosion = Once("GoldExplosion", "twinkle", "#FFC23A", count: 50, speed: 7, size: 0.35f, gravity: 8);
        pool.ShieldModifier = Shield();
        pool.CollectTheItemDropOffArrowTemplate = Arrow();

        // The three plaques reuse these variables, so a display must take its texts before the
        // next call replaces them.
        var (front, back, board) = Plaque("StarDisplay", "5", Form.Cut(Paint.Gold, 0.14f, Form.Star(5, 0.2f, 0.1f)));
        pool.StarDisplayTemplate = board.Add(new StarDisplayObject { FrontText = front, BackText = back });
        (front, back, board) = Plaque("GameRankDisplay", "1", Form.Cut(Paint.Purple, 0.14f, new(0, 0.2f), new(0.17f, 0.1f), new(0.13f, -0.12f), new(0, -0.2f),
            new(-0.13f, -0.12f), new(-0.17f, 0.1f)));
        pool.GameRankDisplayTemplate = board.Add(new GameRankDisplayObject { FrontText = front, BackText = back });
        // The coin takes the place of the sign, so Plaque gets none and a wider board. It is set
        // as CoinMesh and also added as a child, since the reference alone would not attach it to
        // the board.
        var coin = Toy.Object("Coin", GameModeTemplates.Coin());
        (coin.Transform.LocalPosition, coin.Transform.LocalScale) = (new(-0.52f, 0, 0), new(0.42f, 0.42f, 1));
        (front, back, board) = Plaque("GameCoinDisplay", "250", width: 1.6f);
        pool.GameCoinDisplayTemplate = board.Add(new GameCoinDisplayObject { TextMesh1 = front, TextMesh2 = back, CoinMesh = coin });
        board.Children.Add(coin);
        pool.LevelDisplayTemplate = LevelDisplay();

        pool.ObjectHiddenMaterial = new("UnlitFade") { Color = "#FFFFFF1A" };
        pool.BlinkerDefaultMaterial = new("UnlitFade") { Color = "#FFB22480" };
    }

    /// <summary>Goes on until somebody ends it.</summary>
    internal static SceneObject Stream(string name, string texture, Color color, float rate, float size, float rises, float spread, float grows) => new(name)
    {
        Components =
        {
            new ParticleSystem
            {
                // Spreads single arguments into ranges: a size of 1.1 gives 0.66 to 1.1, and rises
                // of 1.4 gives speeds of 0.98 to 1.82. Over its life a particle goes from half its
                // size to grows times its size.
                SharedMaterial = new("Particle") { MainTexture = Assets.Texture($"effects/{texture}") }, StartColor = color, Rate = rate, Lifetime = new(1.2f, 2),
                Speed = new(rises * 0.7f, rises * 1.3f),
                Size = new(size * 0.6f, size), Direction = Vector3.UnitY, Angle = 12, Radius = spread, Turn = new(0, 360), TurnSpeed = new(-25, 25),
                SizeOverLife = Curve.Linear((0, 0.5f), (1, grows)), AlphaOverLife = fades,
            },
        },
    };

    static SceneObject Once(string name, string texture, Color color, int count, float speed, float size, float gravity)
    {
        // Kept in a variable because the object and the component that waits for the end need the
        // same system. ObjectsScene looks for that component to decide which templates it has to
        // repeat.
        var burst = Burst(texture, color, count, speed, size, gravity);
        return new(name) { Components = { burst, new DestroyOnParticleSystemFinish { System = burst } } };
    }

    /// <summary>
    /// With a rate of 0 and no loop, particles come from the one burst at time 0. The upper count
    /// adds a quarter in whole numbers, so 36 gives 36 to 45 and 50 gives 50 to 62. Spin is given
    /// for positive gravity alone.
    /// </summary>
    static ParticleSystem Burst(string texture, Color color, int count, float speed, float size, float gravity) => new()
    {
        SharedMaterial = new("Particle") { MainTexture = Assets.Texture($"effects/{texture}") }, StartColor = color, Rate = 0,
        Bursts = [new(0, count, count + count / 4)], Duration = 0.2f, Loops = false,
        Lifetime = new(0.8f, 1.4f), Speed = new(speed * 0.4f, speed), Size = new(size * 0.5f, size), Shape = EmitterShape.Ball, Radius = 0.45f, Drag = 1.5f, Gravity = gravity,
        TurnSpeed = gravity > 0 ? new(-200, 200) : default, SizeOverLife = Curve.Linear((0, 1), (1, 0.3f)), AlphaOverLife = fades,
    };

    /// <summary>
    /// Returns the modifier rather than the root object, which stays reachable through the
    /// component. The ring turns on an object of its own, so its rotation leaves the ball and the
    /// root alone.
    /// </summary>
    static AvatarModifier Shield()
    {
        const float Radius = 0.95f;
        const int Segments = 24;
        var hidden = Force(rim: 5);
        // The last two digits are the alpha, so the colour starts at zero opacity, while the
        // modifier below gets 0.7 as its target.
        hidden.SetColor("m_Color", "#7CD0FF00");
        var light = new Material("Particle") { MainTexture = Assets.Texture("effects/beam"), Color = "#68BFF0" };
        var line = new LineRenderer { Points = Kit.Circle(Segments, Radius), IsLocal = true, Width = 0.1f, SharedMaterial = light };
        // Emits nothing by itself and its particles do not expire, so the orbs depend on
        // RotatingShieldLine, which receives this system as its spawner.
        var orbs = new ParticleSystem { SharedMaterial = Kit.Glow("glow", "#7CD0FF"), Rate = 0, Speed = 0, Lifetime = float.PositiveInfinity, Size = 0.35f, IsLocal = true };
        var turning = new SceneObject("Ring") { Components = { line, orbs } };
        // Segments and Radius must match those used for the circle of points above, hence the
        // shared constants.
        var ring = new RotatingShieldLine
        {
            LineTransform = turning.Transform, LineRotationSpeed = new(0, 90, 0), OrbSpawner = orbs, Segments = Segments, Radius = Radius, Line = line,
        };
        var ball = new SceneObject("Force")
        {
            Transform = { LocalScale = new(2.3f) },
            Components = { new MeshFilter { Mesh = Shapes.Sphere(20, 14) }, new MeshRenderer { SharedMaterial = hidden, Shadows = ShadowMode.Off } },
        };
        var shield = new ShieldedModifier { ShieldRenderer = ball.Get<MeshRenderer>()!, TargetRimVisibility = 1.5f, TargetAlpha = 0.7f, LineRenderer = ring, StartSound = Assets.Sound("player/shield"), HitSound = Assets.Sound("player/shield-hit") };
        _ = new SceneObject("Shield") { Components = { shield, ring, new AudioSource { PlaysOnStart = false, SpatialBlend = 1, MinDistance = 2, MaxDistance = 30 } }, Children = { turning.At(0, 0.4f), ball.At(0, 0.4f) } };
        return shield;
    }

    /// <summary>A ball of it is clear in the middle and bright towards its outline, the narrower the larger the rim.</summary>
    internal static Material Force(float rim)
    {
        // A new material for each call, so that the rim set here does not change that of other
        // users. The shader itself is shared.
        var material = new Material(force);
        material.SetFloat("_Rim", rim);
        return material;
    }

    static ObjectiveArrow Arrow()
    {
        // The points start at the tip, at y -0.7, and end in a shaft 0.44 wide that reaches up to
        // 0.6, so the arrow points down at what it floats 4 units above.
        var arrow = Toy.Object("Arrow", Form.Cut(Paint.Gold, 0.3f, new(0, -0.7f), new(0.55f, -0.05f), new(0.22f, -0.05f), new(0.22f, 0.6f), new(-0.22f, 0.6f),
            new(-0.22f, -0.05f), new(-0.55f, -0.05f)).Glowing(0.35f));
        // The bobble curve ends at the value it starts with, so it can repeat without a jump. The
        // spawn curve overshoots to 1.15 before it settles at 1.
        return arrow.Add(new ObjectiveArrow
        {
            AnimationSpeed = 1, ArrowOffset = new(0, 4, 0), BobbleCurve = Curve.Smooth((0, 0), (0.5f, 0.5f), (1, 0)),
            AnimationSpawnCurve = Curve.Smooth((0, 0), (0.7f, 1.15f), (1, 1)),
        });
    }

    /// <summary>A little board with a sign on the left and a number on the right, the same from behind.</summary>
    static (TextMesh Front, TextMesh Back, SceneObject Board) Plaque(string name, string number, Part? sign = null, float width = 1.2f)
    {
        var parts = new List<Part> { Form.Box(Paint.Ink, width, 0.54f, 0.1f, 0.04f), Form.Box(Paint.Gold, width + 0.06f, 0.08f, 0.08f).At(0, -0.29f) };
        if (sign is { } drawn)
        {
            // The back sign is this one turned half round after it was moved, which takes it from
            // x -0.34 to 0.34. Seen from behind, that is the left again.
            var front = drawn.Scale(1, 1, 0.6f).At(-0.34f, 0, -0.05f);
            parts.AddRange([front, front.Turn(yaw: 180)]);
        }
        var (before, behind) = (Number(0), Number(180));
        return (before, behind, Toy.Object(name, [.. parts]).Holding(before.Object, behind.Object));

        TextMesh Number(float yaw)
        {
            var text = new TextMesh { Value = number, Size = 0.42f, Bold = true };
            // The number is moved by the same yaw that turns it: for 180 the offset (0.2, 0,
            // -0.07) becomes (-0.2, 0, 0.07). The 0.07 keeps it just clear of the board, whose
            // faces are 0.05 from the middle.
            _ = new SceneObject("Number")
            {
                Transform = { LocalPosition = Vector3.Transform(new(0.2f, 0, -0.07f), Rotations.FromAngles(0, yaw, 0)), LocalAngles = new(0, yaw, 0) },
                Components = { text },
            };
            return text;
        }
    }

    static LevelDisplayCube LevelDisplay()
    {
        var badge = new Material("LitCutout") { MainTexture = Assets.Texture("badges/level-1") };
        var cube = new SceneObject("Cube") { Components = { new MeshFilter { Mesh = Shapes.Card }, new MeshRenderer { SharedMaterial = badge } } };
        // The cube starts with the badge of level 1, and BadgeOf builds the texture path for
        // others, so level 7 needs a texture named badges/level-7.
        return new SceneObject("LevelDisplay") { Children = { cube } }.Add(new LevelDisplayCube { Cube = cube, BadgeOf = static level => Assets.Texture($"badges/level-{level}") });
    }
}
