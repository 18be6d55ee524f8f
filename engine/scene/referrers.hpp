// For the content check: whether anything uses a component.
#pragma once

class Component;

// Whether a field of another component, in the same scene or template, refers to this component or its object.
bool IsReferredTo(const Component& component);
