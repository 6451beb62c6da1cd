/*
 * Registers the pickups that act on a player's body and builds their models from simple forms.
 * Fill is the entry point: for each item type it calls a method that returns the parts, joins them
 * into one mesh and adds a lying template to the pool. The models are centered near the origin,
 * not on a grip as held gear is.
 */
using Pavuro.Client.Items;
using Pavuro.Client.World;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>Items that affect the body of the player who takes them. Avatars never hold them, so they only need a pickup.</summary>
static class ConsumableTemplates
{
    /// <summary>
    /// The meshes are built during this call, so it belongs in setup and not in play. The color
    /// passed to Lying is separate from the colors of the parts.
    /// </summary>
    internal static void Fill(TemplatePool pool)
    {
        pool.Add(ItemTemplate.Lying(AvatarItemType.Health, Paint.Red, MeshBuilder.Join(FirstAid())));
        pool.Add(ItemTemplate.Lying(AvatarItemType.Mutant, Paint.Green, MeshBuilder.Join(Potion())));
        pool.Add(ItemTemplate.Lying(AvatarItemType.NinjaRun, Paint.Purple, MeshBuilder.Join(Ninja())));
        pool.Add(ItemTemplate.Lying(AvatarItemType.MousePack, Paint.Yellow, MeshBuilder.Join(Cheese())));
        pool.Add(ItemTemplate.Lying(AvatarItemType.GrowthPack, Paint.Green, MeshBuilder.Join(Mushroom())));
    }

    /// <summary>
    /// The posts of the handle run from 0.26 to 0.38 and the case ends at 0.28, so they sink in by
    /// 0.02 and don't float.
    /// </summary>
    static Part[] FirstAid() =>
    [
        Form.Box(Paint.White, 0.8f, 0.56f, 0.34f, 0.07f),
        Form.Box(Paint.Red, 0.14f, 0.4f, 0.38f, 0.02f),
        Form.Box(Paint.Red, 0.4f, 0.14f, 0.38f, 0.02f),
        Form.Box(Paint.Red, 0.36f, 0.06f, 0.1f).At(0, 0.38f),
        Form.Box(Paint.Red, 0.06f, 0.12f, 0.1f).At(-0.15f, 0.32f),
        Form.Box(Paint.Red, 0.06f, 0.12f, 0.1f).At(0.15f, 0.32f),
    ];

    /// <summary>
    /// The outline starts at radius 0.1, off the axis. The glass neck spans 0.17 to 0.39 and covers
    /// that end at height 0.2.
    /// </summary>
    static Part[] Potion() =>
    [
        Form.Turned("#6BE06A", new(0.1f, 0.2f), new(0.12f, 0.12f), new(0.3f, -0.1f), new(0.36f, -0.3f), new(0.3f, -0.42f), new(0, -0.42f))
            .Glowing(0.45f),
        Form.Tube(Paint.Glass, 0.12f, 0.22f).At(0, 0.28f),
        Form.Tube(Paint.Wood, 0.1f, 0.14f).At(0, 0.44f),
        Form.Ring(Paint.Gold, 0.12f, 0.035f).At(0, 0.18f),
        Form.Ball(Paint.White, 0.07f).At(0.05f, -0.16f, 0.27f),
        Form.Ball(Paint.White, 0.05f).At(-0.12f, -0.28f, 0.32f),
        Form.Ball(Paint.White, 0.05f).At(0.1f, -0.2f, -0.27f),
    ];

    /// <summary>
    /// The headband is 0.03 wider and deeper than the head, so it stands out by 0.015 all around.
    /// </summary>
    static Part[] Ninja() =>
    [
        Form.Box(Paint.Ink, 0.66f, 0.64f, 0.58f, 0.1f),
        Form.Box(Paint.Skin, 0.48f, 0.17f, 0.06f, 0.03f).At(0, -0.02f, 0.28f),
        Form.Box(Paint.Ink, 0.07f, 0.1f, 0.04f, 0.01f).At(-0.12f, -0.02f, 0.31f),
        Form.Box(Paint.Ink, 0.07f, 0.1f, 0.04f, 0.01f).At(0.12f, -0.02f, 0.31f),
        Form.Box(Paint.Red, 0.69f, 0.1f, 0.61f, 0.02f).At(0, 0.13f),
        Form.Box(Paint.Red, 0.12f, 0.34f, 0.05f).Turn(roll: 28).At(0.1f, 0, -0.33f),
        Form.Box(Paint.Red, 0.12f, 0.3f, 0.05f).Turn(roll: -24).At(-0.08f, 0, -0.33f),
    ];

    /// <summary>
    /// The wedge rises from y = -0.25 at the left to 0.25 at the right. Holes have to stay below
    /// that slope: at x = 0.35 it is at about 0.19, and the hole there reaches 0.17.
    /// </summary>
    static Part[] Cheese() =>
    [
        Form.Cut(Paint.Gold, 0.44f, new(-0.45f, -0.25f), new(0.45f, -0.25f), new(0.45f, 0.25f)),
        Hole(0.24f, -0.04f, 0.09f), Hole(0.02f, -0.13f, 0.06f), Hole(0.35f, 0.12f, 0.05f),
        Form.Ball("#E0952A", 0.08f).Scale(1, 0.5f, 1).At(0.1f, 0.05f, 0.05f),
    ];

    static Part Hole(float x, float y, float radius) => Form.Disc("#E0952A", radius, 0.45f).At(x, y);

    /// <summary>
    /// The outline of the cap runs from the top over the rim at 0.45 and back to the axis, which
    /// closes it from below.
    /// </summary>
    static Part[] Mushroom()
    {
        var parts = new List<Part>
        {
            Form.Turned(Paint.Cream, new(0, 0.1f), new(0.16f, 0.05f), new(0.15f, -0.2f), new(0.21f, -0.38f), new(0, -0.4f)),
            Form.Turned(Paint.Red, new(0, 0.42f), new(0.24f, 0.36f), new(0.42f, 0.16f), new(0.45f, 0), new(0.36f, -0.05f), new(0, 0.02f)),
            Form.Ball(Paint.White, 0.12f).Scale(1, 0.4f, 1).At(0, 0.41f),
            Form.Ball(Paint.Ink, 0.035f).Scale(1, 1.5f, 1).At(-0.06f, -0.14f, 0.15f),
            Form.Ball(Paint.Ink, 0.035f).Scale(1, 1.5f, 1).At(0.06f, -0.14f, 0.15f),
        };
        // Order matters: flatten the ball, tilt it to the slope of the cap, move it out, then
        // swing it around the stem. Five steps of 72 degrees make a full circle.
        for (int i = 0; i < 5; i++)
            parts.Add(Form.Ball(Paint.White, 0.1f).Scale(1, 1, 0.4f).Turn(pitch: -42).At(0, 0.22f, 0.37f).Turn(yaw: i * 72));
        return [.. parts];
    }
}
