namespace Pavuro.Client.Avatars;

/// <summary>The skeleton of a body: its bones, and how the cube model of each part is attached to its bone.</summary>
public sealed partial class BodyData : Component
{
    /// <summary>
    /// How a model is attached to its bone: the axes of the bone that correspond to the model's z and y axes, and the offset in cells.
    /// </summary>
    readonly record struct Seat(Vector3 Offset, Vector3 Forward, Vector3 Up);

    static readonly Vector3 right = Vector3.UnitX, up = Vector3.UnitY, forward = Vector3.UnitZ;

    static readonly Dictionary<string, Seat> seats = new()
    {
        ["Head"] = new(new(0, -7.7f, -1.5f), right, up), ["Torso"] = new(new(0, -2.8f, -1.5f), -right, up),
        ["RArm"] = new(new(0.5f, -7.5f, 2), -up, -right), ["LArm"] = new(new(0.5f, -7.5f, 2), -up, right),
        ["RUpLeg"] = new(new(-1, -1.5f, 0), forward, up), ["RLowLeg"] = new(new(-1, -1.5f, 0), right, up),
        ["LUpLeg"] = new(new(-1, -1.5f, 0), forward, up), ["LLowLeg"] = new(new(-1, -1.5f, 0), right, up),
    };

    /// <summary>Excludes the holster, which carries items and has no model.</summary>
    public static string[] PartNames { get; } = Enum.GetNames<PartIndex>()[..(int)PartIndex.Size];

    /// <summary>One bone for each <see cref="PartIndex"/>.</summary>
    public Transform[] PartBones { get; set; } = [];

    public static int GetPartIndex(string name) => Array.IndexOf(PartNames, name);

    public Transform GetPartBone(PartIndex part) => PartBones[(int)part];

    public Transform GetPartBone(string name) => PartBones[GetPartIndex(name)];

    public static Vector3 GetPartBoneSpacePosition(string name) => seats[name].Offset;

    public static Vector3 GetPartConstraintMin(string name) => GetCubes(name).Min.ToVector3();

    public static Vector3 GetPartConstraintMax(string name) => GetCubes(name).Max.ToVector3();

    public static Vector3 GetPartConstraintCenter(string name) => (GetPartConstraintMin(name) + GetPartConstraintMax(name)) / 2;

    public static int GetPartConstraintMinCount(string name) => GetCubes(name).Fewest;

    /// <summary>Attaches the model of a part to its bone.</summary>
    public void Attach(string name, SceneObject model)
    {
        var (offset, forward, up) = seats[name];
        var place = model.Transform;
        var size = place.LocalScale;
        model.SetParent(GetPartBone(name).Object, keepWorldPose: false);
        place.LocalRotation = Rotations.Look(forward, up);
        place.LocalPosition = Vector3.Transform(offset * size, place.LocalRotation);
    }

    static CubeSpace GetCubes(string name) => Array.Find(ObjectKinds.Of(BlueprintType.Body).Parts, part => part.Name == name)!.Cubes!;
}
