using Pavuro.Client.Items;

namespace Pavuro.Content;

/// <summary>Its blade draws a ribbon through the air.</summary>
sealed class Sword : ItemTemplate
{
    protected override Gear Gear { get; } =
        new(new(0, 0.6f, 0.5f), Lean(Form.Tube(Paint.Bark, 0.055f, 0.3f)), Lean(Form.Ball(Paint.Gold, 0.08f).At(0, -0.18f)),
        Lean(Form.Box(Paint.Gold, 0.1f, 0.09f, 0.42f, 0.03f).At(0, 0.18f)),
        Lean(Form.Cut("#D8E2EE", 0.07f, new(-0.11f, 0.2f), new(-0.11f, 1), new(0, 1.2f), new(0.11f, 1), new(0.11f, 0.2f)).Turn(yaw: 90)),
        Lean(Form.Box(Paint.Steel, 0.08f, 0.7f, 0.04f, 0.01f).At(0, 0.58f)));

    protected override PickupItem Hold()
    {
        var item = new PickupItemSword
        {
            Trail = new() { SharedMaterial = new("Particle") { MainTexture = Assets.Texture("effects/trail"), Color = "#E8F4FF" },
                Lifetime = 0.32f, StartWidth = 1.1f, EndWidth = 0.8f, Spacing = 0.05f, Edge = Vector3.UnitY, Emits = false },
            HitSound = Kit.Sound("items/sword-hit"),
        };
        Gun(item, "items/sword", Color.Clear, kick: 0, back: 0, seconds: 0.4f);
        // From over the shoulder down to the other side.
        item.Recoil!.Clips =
        [
            new("Swing", 0.45f)
            {
                { "Model", Channel.Pitch, Curve.Smooth((0, 0), (0.07f, -50), (0.22f, 75), (0.45f, 0)) },
                { "Model", Channel.Yaw, Curve.Smooth((0, 0), (0.07f, 35), (0.22f, -60), (0.45f, 0)) },
                { "Model", Channel.Z, Curve.Smooth((0, 0), (0.2f, 0.25f), (0.45f, 0)) },
            },
        ];
        // Its owner is seen from behind: the blade leans out beside him.
        var model = item.Center!.Object.Find("Model")!;
        (model.Transform.LocalPosition, model.Transform.LocalAngles) = (new(0.12f, 0, Arm), new(0, 0, -40));
        model.Children.Add(new SceneObject("Blade") { Transform = { LocalPosition = new(0, 0.55f, 0.43f), LocalAngles = new(38, 0, 0) },
            Components = { item.Trail } });
        item.Object.Children.Add(item.HitSound.Object);
        return item;
    }

    static Part Lean(Part part) => part.Turn(pitch: 38);
}
