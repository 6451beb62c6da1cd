using Pavuro.Client.Session;

namespace Pavuro.Client.World;

public static partial class SharedWorldObjectGameplayFunctions
{
    /// <summary>Damages and pushes nearby objects, with less effect at a distance, and breaks the terrain.</summary>
    public static class Explosion
    {
        const int LayerMask = ~(int)(LayerFlags.Logic | LayerFlags.IgnoreRaycast);

        /// <param name="local">Whether every client triggers the explosion itself. If not, this client sends the terrain damage.</param>
        /// <param name="explosionEvent">The effect on the terrain; null for none.</param>
        /// <param name="ignoreIDs">World objects that aren't affected, such as the exploding one.</param>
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
            if (explosionEvent is not null)
                BreakTerrain(explosionEvent, local);
            foreach (var collider in Colliders.OverlapSphere(position, damageRadius, LayerMask))
            {
                // Destroyed objects may explode too, during this loop.
                if (collider == null || QBWorldObjectClientManager.GetQBObject(collider.Transform) is not { } wo
                    || ignoreIDs.Contains(wo.Id))
                    continue;
                float distance = Vector3.Distance(position, Vector3.Clamp(position, collider.Bounds.Min, collider.Bounds.Max));
                if (distance > damageRadius || wo.InteractionDataHandlerBase.OrNull() is not { } handler)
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
