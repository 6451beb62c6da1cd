/*
 * Extends the world object manager to resolve two ids and pass the avatar to the vehicle's Enter,
 * and the game to look up its local object controller.
 */
using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Who sits in which vehicle.</summary>
public static class Seats
{
    extension(QBWorldObjectClientManagerNetwork worldObjects)
    {
        /// <summary>Puts an avatar into a vehicle's seat.</summary>
        public void OnAttachWorldObjectToSeat(int instigatorActorNr, int seatOwnerWoID, int worldObjectID, byte seatID)
        {
            // An id of the wrong type counts as not found; if both fail, only the vehicle's error
            // is logged.
            if (worldObjects.GetWorldObjectClient(seatOwnerWoID) is not QBVehicleBase vehicle)
                Log.Error("SeatOwnerWorldObject Not found");
            else if (worldObjects.GetWorldObjectClient(worldObjectID) is not QBAvatar avatar)
                Log.Error("worldObjectClient not found");
            else
                vehicle.Enter(avatar, seatID);
        }
    }

    /// <summary>
    /// The null-forgiving operator checks nothing at run time, so early callers must test for null
    /// themselves.
    /// </summary>
    extension(QBNetworkGame game)
    {
        /// <summary>Null before the client has joined.</summary>
        public QBLocalObjectController PlayerController => game.Find<QBLocalObjectController>()!;
    }
}
