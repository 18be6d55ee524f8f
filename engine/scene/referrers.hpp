// For the content check: whether anything is to be done with a component.
#pragma once

class Component;

// Whether another component of its scene or template names it or its object in a field.
bool IsReferredTo(const Component& component);
