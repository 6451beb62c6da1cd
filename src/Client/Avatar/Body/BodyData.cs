namespace Pavuro.Client.Avatar;

/// <summary>The skeleton of a body: its bones, and where the cube model of each part sits on its bone.</summary>
public sealed partial class BodyData : Component
{
    readonly record struct Part(string Name, Vector3 BoneSpacePosition, Vector3 ConstraintMin, Vector3 ConstraintMax, int MinCubes);

    // Offsets in units of the part's model, boxes in cells. The holster carries items and has no model.
    static readonly Part[] parts =
    [
        new("Head", new(0, -7.7f, -1.5f), new(-4, 7, -2), new(3, 14, 5), 20),
        new("Torso", new(0, -2.8f, -1.5f), new(-4, 2, -2), new(3, 8, 5), 20),
        new("RArm", new(0.5f, -7.5f, 2), new(-2, 1, -3), new(1, 7, -2), 3),
        new("LArm", new(0.5f, -7.5f, 2), new(-2, 1, -3), new(1, 7, -2), 3),
        new("RUpLeg", new(-1, -1.5f, 0), new(-1, 0, -1), new(3, 2, 2), 3),
        new("RLowLeg", new(-1, -1.5f, 0), new(-1, 0, -1), new(2, 1, 2), 3),
        new("LUpLeg", new(-1, -1.5f, 0), new(-1, 0, -1), new(3, 2, 2), 3),
        new("LLowLeg", new(-1, -1.5f, 0), new(-1, 0, -2), new(2, 1, 1), 3),
        new("Holster", default, default, default, 0),
    ];

    public static IEnumerable<string> PartNames => parts.Select(part => part.Name);

    /// <summary>One for each <see cref="PartIndex"/>.</summary>
    public Transform[] PartBones { get; set; } = [];

    public static int GetPartIndex(string name) => Array.FindIndex(parts, part => part.Name == name);

    public Transform GetPartBone(PartIndex part) => PartBones[(int)part];

    public Transform GetPartBone(string name) => PartBones[GetPartIndex(name)];

    public static Vector3 GetPartBoneSpacePosition(string name) => parts[GetPartIndex(name)].BoneSpacePosition;

    public static Vector3 GetPartConstraintMin(string name) => parts[GetPartIndex(name)].ConstraintMin;

    public static Vector3 GetPartConstraintMax(string name) => parts[GetPartIndex(name)].ConstraintMax;

    public static Vector3 GetPartConstraintCenter(string name) => (GetPartConstraintMin(name) + GetPartConstraintMax(name)) / 2;

    public static int GetPartConstraintMinCount(string name) => parts[GetPartIndex(name)].MinCubes;
}
