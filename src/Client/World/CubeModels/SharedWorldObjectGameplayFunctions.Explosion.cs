using Pavuro.Client.Session;

namespace Pavuro.Client.World;

public static partial class SharedWorldObjectGameplayFunctions
{
    /// <summary>Hurts and pushes everything near, less the farther away it is, and breaks the terrain.</summary>
    public static class Explosion
    {
        const int LayerMask = ~(int)(LayerFlags.Logic | LayerFlags.IgnoreRaycast);

        /// <param name="local">Whether every client sets it off by itself; if not, this one tells the others what broke.</param>
        /// <param name="explosionEvent">What it does to the terrain; null for nothing.</param>
        /// <param name="ignoreIDs">World objects that feel nothing, such as the one that explodes.</param>
        public static void Explode(SceneObject particleTemplate, Vector3 position, float damageValue, float damageRadius,
            float shockwaveAcceleration,
            bool local, ExplosionEvent? explosionEvent, IReadOnlySet<int> ignoreIDs)
        {
            DustEfffect(particleTemplate, position, damageRadius);
            ApplyProximityDamage(position, damageValue, damageRadius, shockwaveAcceleration, local, explosionEvent, ignoreIDs);
        }

        /// <inheritdoc cref="Explode"/>
        public static void ApplyProximityDamage(Vector3 position, float damageValue, float damageRadius,
            float shockwaveAcceleration, bool local,
            ExplosionEvent? explosionEvent, IReadOnlySet<int> ignoreIDs)
        {
            // What dies of it may explode as well, in the midst of this: nobody else may write into the list.
            var colliders = new Collider[CollisionDetectionGlobalBuffers.MAX_BUFFER_SIZE];
            bool isTerrainBroken = false;
            int count = Colliders.OverlapSphere(position, damageRadius, LayerMask, colliders);
            foreach (var collider in colliders.AsSpan(0, count))
            {
                if (collider == null || QBWorldObjectClientManager.GetQBObject(collider.Transform) is not { } wo
                    || ignoreIDs.Contains(wo.Id))
                    continue;
                // Each chunk has its collider; the ground breaks once.
                if (explosionEvent is not null && !isTerrainBroken && wo is QBCubeModelPrototypeTerrain)
                {
                    isTerrainBroken = true;
                    BreakTerrain(explosionEvent, local);
                }

                float distance = Vector3.Distance(position, Vector3.Clamp(position, collider.Bounds.Min, collider.Bounds.Max));
                if (distance > damageRadius || wo.InteractionDataHandlerBase.OrNone() is not { } handler)
                    continue;
                float share = 1 - distance / damageRadius;
                var away = Vectors.Normalize(wo.Transform.Position - position);
                handler.HandleInteraction(new(InteractionPackageType.ProximityDamageAndImpulse, share * damageValue,
                    away * (share * shockwaveAcceleration), PlayerKilledByType.Explosive), local);
            }
        }

        static void BreakTerrain(ExplosionEvent explosionEvent, bool local)
        {
            var events = QBGameControllerBase.Game.World.RuntimeEventManager;
            if (local)
                events?.ExecuteRuntimeEventLocal(explosionEvent);
            else
                events?.SendRuntimeEvent(explosionEvent);
        }
    }
}
