using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

public abstract partial class QBRigidBody
{
    /// <summary>
    /// Detects bodies that are inside the same object for too long, because something was built or has moved around them.
    /// </summary>
    /// <param name="getOverlappingObjects">Returns the objects that the body overlaps.</param>
    public sealed class StuckEvaluator(Func<List<QBOverlapResult>> getOverlappingObjects)
    {
        const float UpdateInterval = 0.2f, TimeBeforeStuck = 2;

        /// <summary>Time when the overlap started, by the id of the world object.</summary>
        readonly Dictionary<int, float> stuckObjects = [];

        readonly List<int> left = [];
        float updateTime = Time.Now;

        /// <summary>
        /// Call this once a frame. Returns true if the body is stuck. If it is stuck in fine-grained terrain, cubes are removed instead.
        /// </summary>
        public bool Update()
        {
            float now = Time.Now;
            if (now - updateTime < UpdateInterval && stuckObjects.Count == 0)
                return false;
            updateTime = now;

            var overlaps = getOverlappingObjects();
            foreach (int id in stuckObjects.Keys)
                if (!overlaps.Exists(overlap => overlap.WoId == id))
                    left.Add(id);
            foreach (int id in left)
                stuckObjects.Remove(id);
            left.Clear();

            foreach (var overlap in overlaps)
                if (!stuckObjects.TryAdd(overlap.WoId, now) && now - stuckObjects[overlap.WoId] >= TimeBeforeStuck && !DigOut(overlap))
                    return true;
            return false;
        }

        /// <summary>Gives the body time to get out, for example after a respawn.</summary>
        public void Reset() => stuckObjects.Clear();

        static bool DigOut(QBOverlapResult overlap)
        {
            if (QBGameControllerBase.WOCMOrNull?.GetWorldObjectClient(overlap.WoId) is not QBCubeModelFineGrainedTerrain terrain)
                return false;
            foreach (var cell in overlap.LocalCubePos)
                if (!terrain.PrototypeCubeModel[cell].IsEmpty)
                    QBGameControllerBase.Game.World.RuntimeEventManager?.SendRuntimeEvent(new SingleCubeFineGrainedEvent(cell));
            return true;
        }
    }
}
