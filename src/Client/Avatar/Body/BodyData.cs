namespace Pavuro.Client.Avatar;

/// <summary>The skeleton of a body: its bones, and where the cube model of each part sits on its bone.</summary>
public sealed partial class BodyData : Component
{
    /// <summary>In units of the part's model.</summary>
    static readonly Dictionary<string, Vector3> boneSpacePositions = new()
    {
        ["Head"] = new(0, -7.7f, -1.5f), ["Torso"] = new(0, -2.8f, -1.5f), ["RArm"] = new(0.5f, -7.5f, 2), ["LArm"] = new(0.5f, -7.5f, 2),
        ["RUpLeg"] = new(-1, -1.5f, 0), ["RLowLeg"] = new(-1, -1.5f, 0), ["LUpLeg"] = new(-1, -1.5f, 0), ["LLowLeg"] = new(-1, -1.5f, 0),
    };

    /// <summary>The holster carries items and has no model.</summary>
    public static string[] PartNames { get; } = Enum.GetNames<PartIndex>()[..(int)PartIndex.Size];

    /// <summary>One for each <see cref="PartIndex"/>.</summary>
    public Transform[] PartBones { get; set; } = [];

    public static int GetPartIndex(string name) => Array.IndexOf(PartNames, name);

    public Transform GetPartBone(PartIndex part) => PartBones[(int)part];

    public Transform GetPartBone(string name) => PartBones[GetPartIndex(name)];

    public static Vector3 GetPartBoneSpacePosition(string name) => boneSpacePositions[name];

    public static Vector3 GetPartConstraintMin(string name) => GetCubes(name).Min.ToVector3();

    public static Vector3 GetPartConstraintMax(string name) => GetCubes(name).Max.ToVector3();

    public static Vector3 GetPartConstraintCenter(string name) => (GetPartConstraintMin(name) + GetPartConstraintMax(name)) / 2;

    public static int GetPartConstraintMinCount(string name) => GetCubes(name).Fewest;

    static CubeSpace GetCubes(string name) => Array.Find(ObjectKinds.Of(BlueprintType.Body).Parts, part => part.Name == name)!.Cubes!;
}
