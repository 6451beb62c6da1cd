using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Up to four bones that move a vertex; the weights add up to 1.</summary>
public readonly record struct BoneWeight(byte Bone0, byte Bone1, byte Bone2, byte Bone3, Vector4 Weights)
{
    public BoneWeight(byte bone) : this(bone, 0, 0, 0, Vector4.UnitX) { }
}
