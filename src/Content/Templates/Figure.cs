/*
 * Builds the figure as a tree of bones, each made by Bone and placed relative to the one that
 * holds it. Turning a bone therefore moves whatever hangs from it. Head, arms and holster hang
 * from the torso, but the legs stand beside it under the root, so the torso can lean without them.
 */
namespace Pavuro.Content;

/// <summary>
/// A plain person, 1.9 units tall, with a bone for each part that moves. Head and torso stand as the figure does; the right arm runs
/// along the x axis of its bone to the hand, the left one against it.
/// </summary>
static class Figure
{
    internal static SceneObject Create(Color shirt, string skin = "#F2C9A0", string hair = "#7A4A2C")
    {
        Color trousers = "#3A4A6B", shoes = Paint.Ink;
        // Heights add up along the bones: 0.66 for the torso, 0.6 for the head, 0.54 for the hair
        // and half its thickness, 0.1, make 1.9.
        var head = Bone("Head", new(0, 0.6f, 0),
            Form.Box(skin, 0.62f, 0.58f, 0.56f, 0.12f).At(0, 0.29f), Form.Box(hair, 0.68f, 0.2f, 0.62f, 0.08f).At(0, 0.54f, -0.01f),
            Form.Box(hair, 0.66f, 0.4f, 0.2f, 0.07f).At(0, 0.4f, -0.215f),
            Form.Box(hair, 0.24f, 0.12f, 0.1f, 0.04f).At(-0.16f, 0.46f, 0.27f), Form.Ball(Paint.Ink, 0.05f).Scale(1, 1.45f, 0.5f).At(-0.13f, 0.29f, 0.28f),
            Form.Ball(Paint.Ink, 0.05f).Scale(1, 1.45f, 0.5f).At(0.13f, 0.29f, 0.28f),
            Form.Box("#B5654A", 0.11f, 0.035f, 0.03f, 0.01f).At(0, 0.135f, 0.28f),
            Form.Box("#B5654A", 0.055f, 0.034f, 0.03f, 0.01f).Turn(roll: 38).At(0.065f, 0.149f, 0.28f),
            Form.Box("#B5654A", 0.055f, 0.034f, 0.03f, 0.01f).Turn(roll: -38).At(-0.065f, 0.149f, 0.28f),
            Form.Ball("#F0A890", 0.05f).Scale(1, 0.7f, 0.4f).At(-0.22f, 0.19f, 0.27f), Form.Ball("#F0A890", 0.05f).Scale(1, 0.7f, 0.4f).At(0.22f, 0.19f, 0.27f));
        // Arms are built stretched out sideways; the turns about z, 282 and 76.2 degrees, let them
        // hang.
        var (right, left) = (Arm(1), Arm(-1));
        (right.Transform.LocalAngles, left.Transform.LocalAngles) = (new(355.2f, 359, 282), new(6.2f, 358.5f, 76.2f));
        var torso = Bone("Torso", new(0, 0.66f, 0),
            Form.Box(shirt, 0.6f, 0.6f, 0.38f, 0.09f).At(0, 0.32f), Form.Box(trousers, 0.56f, 0.14f, 0.36f, 0.05f).At(0, 0.02f),
            Form.Box(Paint.Bark, 0.59f, 0.06f, 0.39f, 0.02f).At(0, 0.08f), Form.Box(Paint.Gold, 0.1f, 0.08f, 0.41f, 0.02f).At(0, 0.08f))
            .Holding(head, right, left, Bone("Holster", new(0, 0.35f, -0.26f)));
        return new("Figure") { Children = { torso, Leg("R", 0.155f), Leg("L", -0.155f) } };

        // A side of 1 or -1 mirrors each x, so both arms share one shape.
        SceneObject Arm(int side) => Bone(side > 0 ? "RArm" : "LArm", new(0.36f * side, 0.55f, 0),
            Form.Box(shirt, 0.34f, 0.2f, 0.22f, 0.06f).At(0.1f * side, 0), Form.Box(skin, 0.26f, 0.15f, 0.16f, 0.05f).At(0.36f * side, 0),
            Form.Box(skin, 0.17f, 0.18f, 0.19f, 0.06f).At(0.51f * side, 0));

        // The hip is at 0.64, the knee at 0.32 and the shoe's centre at 0.075, half its height, so
        // the sole rests at 0.
        SceneObject Leg(string side, float x) => Bone($"{side}UpLeg", new(x, 0.64f, 0), Form.Box(trousers, 0.26f, 0.4f, 0.29f, 0.06f).At(0, -0.15f))
            .Holding(Bone($"{side}LowLeg", new(0, -0.32f, 0), Form.Box(trousers, 0.235f, 0.26f, 0.265f, 0.05f).At(0, -0.08f),
                Form.Box(shoes, 0.27f, 0.15f, 0.4f, 0.05f).At(0, -0.245f, 0.05f)));
    }

    static SceneObject Bone(string name, Vector3 place, params ReadOnlySpan<Part> parts)
    {
        // Without parts, as for the holster, the bone is a bare object that only marks a place.
        var bone = parts.Length > 0 ? Toy.Object(name, parts) : new(name);
        bone.Transform.LocalPosition = place;
        return bone;
    }
}
