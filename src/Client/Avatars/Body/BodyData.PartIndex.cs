/*
 * Numbers the body parts; each value is the index of that part's bone in PartBones, so the orders
 * must match.
 */
namespace Pavuro.Client.Avatars;

public sealed partial class BodyData
{
    public enum PartIndex
    {
        Head = 0,
        Torso = 1,
        RArm = 2,
        LArm = 3,
        RUpLeg = 4,
        RLowLeg = 5,
        LUpLeg = 6,
        LLowLeg = 7,
        Holster = 8,
        /// <summary>The number of body parts.</summary>
        Size = 9,
    }
}
