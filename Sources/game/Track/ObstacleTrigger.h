// A zone of an obstacle: where it warns, where it is set off, and where it hits.
#pragma once

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class IObstacleTriggerEventReceiver;
class Obstacle;

/// What special modes tell about an obstacle.
class ObstacleInfo : public engine::Component {
  REFLECTED(ObstacleInfo);
};

/// Stands beside a trigger collider. Nothing happens before the race has started.
class ObstacleTrigger final : public engine::Component {
 public:
  enum class EObstacleTriggerEventType : int { Warning = 0, Activation = 1, Interaction = 2 };

  // Around all that an entry does; unset receivers are no cars.
  engine::Event<const engine::Ref<IObstacleTriggerEventReceiver>&> TriggerEnterStart, TriggerEnterEnd;

  engine::Ref<Velodash::Obstacle> obstacle;  // unset: the one that it belongs to
  engine::Ref<Velodash::ObstacleInfo> obstacleInfo;
  EObstacleTriggerEventType triggerEventType = EObstacleTriggerEventType::Interaction;
  bool oneTime = false;

  bool IsLethal() const;  // its object has the tag "Wall"
  bool IsAttachedToDestructibleObstacle() const;

 protected:
  void OnCreate() override;
  void OnTriggerEnter(engine::Collider& other) override;
  REFLECTED(ObstacleTrigger);
};

}  // namespace Ortavia::Velodash
