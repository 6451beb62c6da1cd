using Pavuro.Client.Items;

namespace Pavuro.Content;

/// <summary>Its blade draws a ribbon through the air.</summary>
sealed class Sword : ItemTemplate
{
    protected override Gear Gear { get; } =
        new(new(0, 0.6f, 0.5f),
            Lean(Form.Tube(Paint.Bark, 0.055f, 0.3f)),
            Lean(Form.Ball(Paint.Gold, 0.08f).At(0, -0.18f)),
            Lean(Form.Box(Paint.Gold, 0.1f, 0.09f, 0.42f, 0.03f).At(0, 0.18f)),
            Lean(Form.Cut("#D8E2EE", 0.07f,
                new(-0.11f, 0.2f), new(-0.11f, 1), new(0, 1.2f), new(0.11f, 1), new(0.11f, 0.2f)).Turn(yaw: 90)),
            Lean(Form.Box(Paint.Steel, 0.08f, 0.7f, 0.04f, 0.01f).At(0, 0.58f)));

    protected override PickupItem Hold()
    {
        var item = new PickupItemSword
        {
            Trail = new() { SharedMaterial = new("Particle"), StartColor = Color.White.WithAlpha(0.85f), EndColor = "#9FD4FF00",
                Lifetime = 0.22f, StartWidth = 1, EndWidth = 0.7f, Spacing = 0.05f, Edge = Vector3.UnitY, Emits = false },
            HitSound = Kit.Sound("items/sword-hit"),
        };
        Gun(item, "items/sword", Color.Clear, kick: 0, back: 0, seconds: 0.4f);
        item.Recoil!.Clips =
        [
            Swing("Swing", (0.03f, -1), (0.13f, 1), (0.24f, 0.92f), (0.46f, 0)),
            // The blade stops for a moment at the hit.
            Swing("Hit", (0.03f, -1), (0.09f, 0.3f), (0.17f, 0.34f), (0.23f, 1), (0.32f, 0.92f), (0.52f, 0)),
        ];
        // The camera is behind the owner, so the blade leans out to the side.
        var model = item.Center!.Object.Find("Model")!;
        (model.Transform.LocalPosition, model.Transform.LocalAngles) = (new(0.12f, 0, Arm), new(0, 0, -40));
        model.Children.Add(new SceneObject("Blade") { Transform = { LocalPosition = new(0, 0.55f, 0.43f), LocalAngles = new(38, 0, 0) },
            Components = { item.Trail } });
        item.Object.Children.Add(item.HitSound.Object);
        return item;
    }

    /// <summary>Swings from above the shoulder down to the other side.</summary>
    /// <param name="way">Keyframes from -1 (up) to 1 (down), over seconds.</param>
    static AnimationClip Swing(string name, params (float Time, float Part)[] way)
    {
        Curve Along(float up, float down) =>
            Curve.Smooth([(0, 0), .. way.Select(key => (key.Time, key.Part < 0 ? -key.Part * up : key.Part * down))]);
        return new(name, way[^1].Time) { { "Model", Channel.Pitch, Along(-50, 85) }, { "Model", Channel.Yaw, Along(30, -50) },
            { "Model", Channel.Z, Along(0, 0.22f) } };
    }

    static Part Lean(Part part) => part.Turn(pitch: 38);
}
