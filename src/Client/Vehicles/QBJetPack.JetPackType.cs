/*
 * Numbers the jetpack variants that the object's data holds as a byte.
 */
namespace Pavuro.Client.Vehicles;

public sealed partial class QBJetPack
{
    public enum JetPackType : byte
    {
        JetPack = 0,
        JetPackDeluxe = 1,
    }
}
