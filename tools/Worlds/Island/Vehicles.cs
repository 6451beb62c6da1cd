using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>
/// What players can drive: a ball and a hovercraft where they arrive, and jetpacks on the hill, of which one is for those who come again.
/// </summary>
static class Vehicles
{
    public static void Park(Site site)
    {
        site.Vehicle(QBWorldObjectDocumentationType.HamsterBall, -15, -94);
        site.Vehicle(QBWorldObjectDocumentationType.Hovercraft, 14, -97, 150);
        site.Vehicle(QBWorldObjectDocumentationType.SmallJetpack, Ground.Hill.X - 11, Ground.Hill.Y + 2, -90);
        site.Vehicle(QBWorldObjectDocumentationType.BigJetpack, Ground.Hill.X - 10, Ground.Hill.Y - 7, -90).Data!["levelAmount"] = 3;
    }
}
